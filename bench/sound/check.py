#!/usr/bin/python3
"""check.py BUILD CHECK...: measures the real sound program against a PulseAudio server of its own.

The checks are the functions below whose names begin with "check_". It needs a display with a window manager, and the
packages pulseaudio, pulseaudio-utils, python3-numpy and xdotool.
"""
import contextlib, ctypes, os, random, re, signal, subprocess, sys, tempfile, threading, time

import numpy

RATE = 16000
BUILD = os.path.abspath(sys.argv[1])
now, sleep = time.monotonic, time.sleep


class Stage:
    """A new home and sound server. What the server plays is recorded."""

    def __init__(self, has_server=True):
        self.folder = tempfile.TemporaryDirectory()
        self.home = self.folder.name
        self.env = dict(os.environ, YOLT_HOME=self.home, PULSE_SERVER=f"unix:{self.home}/server", XDG_RUNTIME_DIR=self.home)
        with open(f"{self.home}/Installation.ini", "w") as file:
            file.write(f"[Folders]\nProgramFolder={BUILD}/installation\n")
        self.processes, self.chunks = [], []
        if has_server:
            self.start_server()

    def start_server(self):
        self.server = self.start("pulseaudio", "-n", "--daemonize=no", "--exit-idle-time=-1", "--disable-shm",
                                 "-L", f"module-native-protocol-unix auth-anonymous=1 socket={self.home}/server",
                                 "-L", "module-cli-protocol-unix", "-L", "module-null-sink sink_name=out",
                                 stderr=subprocess.DEVNULL)
        sleep(2)
        self.start_recorder()

    def start_recorder(self):
        recorder = self.start("parec", "-d", "out.monitor", "--latency-msec=10", f"--rate={RATE}", "--channels=1",
                              stdout=subprocess.PIPE, stderr=subprocess.DEVNULL)
        threading.Thread(target=self.record, args=(recorder,), daemon=True).start()
        sleep(3)

    def start(self, *command, **options):
        self.processes.append(subprocess.Popen(command, env=self.env, **options))
        return self.processes[-1]

    def record(self, recorder):
        while chunk := recorder.stdout.read1(65536):
            self.chunks.append((now(), chunk))

    def tell_server(self, *words):
        return subprocess.run(["pacmd", *words], env=self.env, capture_output=True, text=True).stdout

    def press(self, title, *keys):
        """Presses them in the program's window of that title, if there is one."""
        search = ["xdotool", "search", "--all", "--onlyvisible", "--pid", str(self.program()), "--name", title]
        for window in subprocess.run(search, capture_output=True, text=True).stdout.split():
            subprocess.run(["xdotool", "windowactivate", "--sync", window])
            for key in keys:
                subprocess.run(["xdotool", "sleep", "1", "key", key])

    def toggle_pause(self):
        self.press("Error", "Return")  # a box that is in the way
        self.press("^Yolt", "alt+c", "Return")

    def level(self, hertz, step=0.01):
        """Times, and the tone's complex amplitude at each."""
        chunks = list(self.chunks)
        samples = numpy.frombuffer(b"".join(chunk for _, chunk in chunks), "<i2")
        ends = numpy.cumsum([len(chunk) / 2 / RATE for _, chunk in chunks])
        start = numpy.percentile(numpy.array([at for at, _ in chunks]) - ends, 5)
        size = int(step * RATE)
        turned = samples * numpy.exp(-2j * numpy.pi * hertz * (numpy.arange(len(samples)) % RATE) / RATE)
        levels = 2 * turned[:len(turned) // size * size].reshape(-1, size).mean(axis=1)
        return start + step * numpy.arange(len(levels)), levels

    def spans(self, hertz, least=2500, step=0.01):
        """When the tone begins and ends."""
        times, levels = self.level(hertz, step)
        edges = numpy.flatnonzero(numpy.diff(numpy.r_[0, abs(levels[:-1]) > least, 0]))
        return times[edges].reshape(-1, 2)

    def program(self):
        """The process of this home's sound program, or None."""
        for process in subprocess.run(["pgrep", "-x", "QNSWin32"], capture_output=True, text=True).stdout.split():
            with contextlib.suppress(OSError):  # it has just ended
                if f"YOLT_HOME={self.home}\0" in open(f"/proc/{process}/environ").read():
                    return int(process)

    def close(self):
        if program := self.program():
            os.kill(program, signal.SIGKILL)
        for process in self.processes:
            process.kill()
            process.wait()


class Client:
    def __init__(self, stage):
        folder = tempfile.mkdtemp(dir=stage.home)
        self.process = stage.start(f"{BUILD}/bench/sound/soundclient", folder, stdin=subprocess.PIPE,
                                   stdout=subprocess.PIPE, text=True)
        self.told, self.results = {}, []
        threading.Thread(target=self.listen, daemon=True).start()
        self.wait("open", 0)

    def listen(self):
        for at, what, number in map(str.split, self.process.stdout):
            self.told[what, int(number)] = float(at)
            if what == "result":
                self.results.append(int(number))

    def wait(self, what, number):
        deadline = now() + 60
        while (what, number) not in self.told and now() < deadline:
            sleep(0.01)
        return self.told[what, number]

    def say(self, line):
        count = len(self.results)
        print(line, file=self.process.stdin, flush=True)
        while len(self.results) == count:
            sleep(0.001)
        return self.results[-1]


def cpu_time(process):
    return sum(map(int, open(f"/proc/{process}/stat").read().split()[13:15])) / os.sysconf("SC_CLK_TCK")


def memory(process):
    return int(open(f"/proc/{process}/statm").read().split()[1]) * os.sysconf("SC_PAGE_SIZE") // 1024


def hold_main_thread(process, seconds):
    seize, interrupt, detach, all_children = 0x4206, 0x4207, 17, 0x40000000
    ptrace = ctypes.CDLL(None).ptrace
    assert ptrace(seize, process, 0, 0) == 0 and ptrace(interrupt, process, 0, 0) == 0
    os.waitpid(process, all_children)
    sleep(seconds)
    ptrace(detach, process, 0, 0)


def count_gaps(stage, since, step=0.005):
    """A gap takes the loop's level away, or turns its phase."""
    times, levels = stage.level(200, step)
    times, levels = times[times > since], levels[times > since]
    is_gap = (abs(levels[1:]) < 1500) | (abs(numpy.angle(levels[1:] * levels[:-1].conj())) > 0.3)
    return round(len(levels) * step), (times[1:][is_gap] - since).round(2).tolist()


def check_gaps(stage):
    client = Client(stage)
    for _ in range(16):
        stage.start("nice", "-n", "19", "sh", "-c", "while :; do :; done")
    client.say("loop")
    start = now()
    for turn in range(120):
        for line in ("file 1", "entry 2 1", f"ramp 0 2000 {60 if turn % 2 else -60}", "ramp 1 500 -30", "ramp 1 500 30"):
            client.say(line)
        if turn % 20 == 10:
            hold_main_thread(stage.program(), 1)
        sleep(max(0, start + 5 * (turn + 1) - now()))
    print("seconds, gaps:", count_gaps(stage, start + 5))


def check_clicks(stage):
    client, asked = Client(stage), []
    sleep(3)
    for click in range(100):
        asked.append(now())
        client.say(f"entry {click} 0")
        sleep(random.uniform(0.6, 1.1))
    sleep(4)
    spans = stage.spans(3000)
    print("heard:", len(spans))
    for name, times in (("heard after its command", spans[:, 0] - asked),
                        ("started after the sound", [client.told["started", i] for i in range(100)] - spans[:, 0]),
                        ("ended after the sound", [client.told["ended", i] for i in range(100)] - spans[:, 1])):
        print(f"{name}: {min(times):.3f} to {max(times):.3f} s")


def check_music(stage):
    client = Client(stage)
    for line in ("show", "loop", "band"):
        client.say(line)
    sleep(4)
    start = now()
    client.say("midi 1 0")
    client.say("midi 2 1")
    client.wait("ended", 2)
    print("loop meanwhile: seconds, gaps:", count_gaps(stage, start, 0.05))  # longer steps keep the tunes out
    for number, hertz in ((1, 440), (2, 659)):
        spans = stage.spans(hertz, 600, 0.05) - start
        print(f"tune {number}: heard {spans.min():.1f} to {spans.max():.1f} s, notices at",
              *(f"{client.told[what, number] - start:.1f}" for what in ("started", "ended")))
    start = now()
    client.say("entry 3 1")
    client.wait("started", 3)
    client.say("midi 4 0")
    sleep(0.7)
    stage.toggle_pause()
    sleep(5)
    stage.toggle_pause()
    client.wait("ended", 4)
    for name, spans in (("clip of 3 s", stage.spans(3000)), ("tune of 4 s", stage.spans(440, 600, 0.05))):
        spans = spans[spans[:, 0] > start] - start
        print(f"paused {name}: {numpy.diff(spans).sum():.2f} s in", spans.round(1).tolist())


def check_cost(stage):
    alone = stage.start(f"{BUILD}/installation/QNSWin32", "hIDe")
    sleep(20)
    before = cpu_time(alone.pid)
    sleep(60)
    print(f"a minute without a production: {cpu_time(alone.pid) - before:.2f} s")
    client = Client(stage)
    for line in ["loop", "band"] + 16 * ["file 1"] + 22 * ["entry 2 1"]:
        client.say(line)
    sleep(3)
    before = cpu_time(alone.pid)
    sleep(60)
    print(f"playing: {(cpu_time(alone.pid) - before) / 0.6:.1f} % of a core")
    for _ in range(3):
        print("end notices in time:", client.say("many 1000"), "memory:", memory(alone.pid), "kB")


def check_server(_):
    for fate in (None, signal.SIGKILL, signal.SIGSTOP):
        stage = Stage(has_server=fate is not None)
        client = Client(stage)
        sleep(3)
        for number in (1, 2, 3):
            asked = now()
            client.say(f"entry {number} 1")
            if number == 1:
                client.say("entry 9 1")  # not yet mixed when the server goes
            if number == 1 and fate:
                client.wait("started", 1)
                sleep(0.2)
                stage.server.send_signal(fate)
            print(f"server {fate}: clip {number} (due in 4.5 to 5.1 s) ended after {client.wait('ended', number) - asked:.2f} s")
            if number == 1:
                print(f"  the one behind it (3 s later) after {client.wait('ended', 9) - asked:.2f} s")
        client.process.stdin.close()
        sleep(2)
        print("  program left:", stage.program())
        stage.close()


def check_return(_):
    for away in (0, 5, 20):
        stage = Stage()
        client = Client(stage)
        client.say("loop")
        sleep(5)
        stage.server.kill()
        stage.server.wait()
        os.unlink(f"{stage.home}/server")
        sleep(away)
        stage.chunks.clear()
        stage.start_server()
        sleep(10)
        print(f"server away for {away} s, heard afterwards:", len(stage.spans(200)) > 0)
        stage.close()


def check_losses(stage):
    """The program's stream is ended, and the server's only output goes and comes back, also while it is paused."""
    def end_stream():
        (stream,) = re.findall(r"index: (\d+)", stage.tell_server("list-sink-inputs"))
        stage.tell_server("kill-sink-input", stream)

    def lose_output():
        stage.tell_server("unload-module", "module-null-sink")
        sleep(6)
        stage.tell_server("load-module", "module-null-sink", "sink_name=out")
        stage.start_recorder()

    def is_heard():
        stage.chunks.clear()
        sleep(2)
        return len(stage.spans(200)) > 0

    client = Client(stage)
    client.say("show")
    client.say("loop")
    sleep(5)
    for lose in (end_stream, end_stream, lose_output, lose_output):
        lose()
        sleep(4)
        print(f"{lose.__name__}: heard afterwards {is_heard()}", end="; ", flush=True)
        stage.toggle_pause()
        sleep(1)
        lose()
        print(f"while paused {is_heard()}", end=", ", flush=True)
        stage.toggle_pause()
        sleep(4)
        print(f"then {is_heard()}", flush=True)


def check_deaths(stage):
    first, second = Client(stage), Client(stage)
    first.say("loop")
    for _ in range(4):
        second.say("file 1")
    sleep(5)
    killed = now()
    first.process.kill()
    sleep(6)
    print(f"after the kill: its loop {stage.spans(200).max() - killed:.1f} s, the other's tone",
          (stage.spans(1000) - killed).round(1).tolist())
    second.process.kill()
    sleep(1)
    print("program left:", stage.program())
    for fate in (signal.SIGKILL, signal.SIGSTOP):
        client = Client(stage)
        os.kill(stage.program(), fate)
        for _ in range(2):
            asked = now()
            print(f"program {fate}: answer {client.say('file 1')} after {now() - asked:.2f} s")


for name in sys.argv[2:]:
    print(f"== {name}, load {os.getloadavg()[0]:.0f}", flush=True)
    stage = Stage()
    try:
        globals()["check_" + name](stage)
    finally:
        stage.close()
