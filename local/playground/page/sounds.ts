/** Up or down from here, in Hz, and how long. */
const TONES: Readonly<Record<string, readonly [from: number, to: number, seconds: number]>> = {
  pling: [880, 1320, 0.18],
  boing: [180, 520, 0.3],
  thud: [140, 60, 0.2],
  fanfare: [523, 1046, 0.7],
};

let audio: AudioContext | undefined;

export function playSound(name: string) {
  const [from, to, seconds] = TONES[name] ?? [660, 880, 0.15];
  audio ??= new AudioContext();
  const now = audio.currentTime;
  const tone = audio.createOscillator();
  const volume = audio.createGain();
  tone.type = 'triangle';
  tone.frequency.setValueAtTime(from, now);
  tone.frequency.exponentialRampToValueAtTime(to, now + seconds * 0.7);
  volume.gain.setValueAtTime(0.2, now);
  volume.gain.exponentialRampToValueAtTime(0.001, now + seconds);
  tone.connect(volume).connect(audio.destination);
  tone.start(now);
  tone.stop(now + seconds);
}
