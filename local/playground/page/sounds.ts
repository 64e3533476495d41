/** Each sound is a tone that rises or falls: the first and the last frequency in Hz, and the duration. */
const TONES: Readonly<Record<string, readonly [from: number, to: number, seconds: number]>> = {
  pling: [880, 1320, 0.18],
  boing: [180, 520, 0.3],
  thud: [140, 60, 0.2],
  fanfare: [523, 1046, 0.7],
};

let audioContext: AudioContext | undefined;

export function playSound(name: string) {
  const [startFrequency, endFrequency, seconds] = TONES[name] ?? [660, 880, 0.15];
  audioContext ??= new AudioContext();
  const now = audioContext.currentTime;
  const oscillator = audioContext.createOscillator();
  const gainNode = audioContext.createGain();
  oscillator.type = 'triangle';
  oscillator.frequency.setValueAtTime(startFrequency, now);
  oscillator.frequency.exponentialRampToValueAtTime(endFrequency, now + seconds * 0.7);
  gainNode.gain.setValueAtTime(0.2, now);
  gainNode.gain.exponentialRampToValueAtTime(0.001, now + seconds);
  oscillator.connect(gainNode).connect(audioContext.destination);
  oscillator.start(now);
  oscillator.stop(now + seconds);
}
