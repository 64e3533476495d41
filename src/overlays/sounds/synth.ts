/** The building blocks of synthesized sounds. They schedule on any context, so a sound can be rendered offline too. */

/** Exponential ramps can't reach 0. */
const SILENT = 0.0001;

interface Envelope {
  /** Context time, s */
  at: number;
  duration: number;
  gain: number;
  attack?: number;
}

const envelope = (context: BaseAudioContext, { at, duration: dur, gain }: Envelope, attack: number): GainNode => {
  const node = context.createGain();
  node.gain.setValueAtTime(SILENT, at);
  node.gain.exponentialRampToValueAtTime(Math.max(SILENT, gain), at + attack);
  node.gain.exponentialRampToValueAtTime(SILENT, at + dur);
  return node;
};

export interface ToneOptions extends Envelope {
  /** Hz; a pair glides from one to the other */
  frequency: number | readonly [from: number, to: number];
  type?: OscillatorType;
  /** Cents */
  detune?: number;
}

export const scheduleTone = (context: BaseAudioContext, out: AudioNode, options: ToneOptions): OscillatorNode => {
  const { at, duration: dur, frequency: f, type = 'sine', detune = 0 } = options;
  const oscillator = context.createOscillator();
  oscillator.type = type;
  if (typeof f === 'number') {
    oscillator.frequency.setValueAtTime(f, at);
  } else {
    oscillator.frequency.setValueAtTime(f[0], at);
    oscillator.frequency.exponentialRampToValueAtTime(Math.max(1, f[1]), at + dur);
  }
  if (detune !== 0) oscillator.detune.setValueAtTime(detune, at);
  oscillator.connect(envelope(context, options, options.attack || 0.008)).connect(out);
  oscillator.start(at);
  oscillator.stop(at + dur + 0.02);
  return oscillator;
};

export interface NoiseOptions extends Envelope {
  /** The filter's frequency in Hz, and where it glides to */
  filterFrequency: number;
  filterFrequencyEnd?: number;
  filter?: BiquadFilterType;
  q?: number;
}

export const scheduleNoise = (context: BaseAudioContext, out: AudioNode, options: NoiseOptions): void => {
  const { at, duration: dur, filterFrequency: f0, filterFrequencyEnd: f1 = 0, filter = 'bandpass', q = 1 } = options;
  const buffer = context.createBuffer(
    1,
    Math.max(1, Math.floor(context.sampleRate * dur)),
    context.sampleRate,
  );
  const samples = buffer.getChannelData(0);
  for (let i = 0; i < samples.length; i++) samples[i] = Math.random() * 2 - 1;
  const source = context.createBufferSource();
  source.buffer = buffer;
  const shaped = context.createBiquadFilter();
  shaped.type = filter;
  shaped.frequency.setValueAtTime(f0, at);
  if (f1 !== 0) shaped.frequency.exponentialRampToValueAtTime(Math.max(1, f1), at + dur);
  shaped.Q.setValueAtTime(q || 1, at);
  source
    .connect(shaped)
    .connect(envelope(context, options, options.attack || 0.01))
    .connect(out);
  source.start(at);
  source.stop(at + dur + 0.02);
};
