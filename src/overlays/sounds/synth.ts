// The building blocks of synthesized sounds. They work with any audio context, so tests can also render a
// sound into a buffer.

/** Practically silent. Exponential ramps can't reach 0. */
const SILENT = 0.0001;

interface Envelope {
  /** When the sound starts, in seconds of the context's clock. */
  at: number;
  /** How long the sound lasts, in seconds. */
  duration: number;
  /** The highest volume, from 0 to 1. */
  gain: number;
  /** How long the sound takes to reach its highest volume, in seconds. */
  attack?: number;
}

/** Creates the rise and fall of a sound's volume. */
const createEnvelope = (
  context: BaseAudioContext,
  { at, duration, gain }: Envelope,
  attack: number,
): GainNode => {
  const node = context.createGain();
  node.gain.setValueAtTime(SILENT, at);
  node.gain.exponentialRampToValueAtTime(Math.max(SILENT, gain), at + attack);
  node.gain.exponentialRampToValueAtTime(SILENT, at + duration);
  return node;
};

export interface ToneOptions extends Envelope {
  /** In Hz. With two values, the tone glides from the first to the second. */
  frequency: number | readonly [from: number, to: number];
  type?: OscillatorType;
  /** In cents, which are hundredths of a semitone. */
  detune?: number;
}

export const scheduleTone = (
  context: BaseAudioContext,
  output: AudioNode,
  options: ToneOptions,
): OscillatorNode => {
  const { at, duration, frequency, type = 'sine', detune = 0 } = options;
  const oscillator = context.createOscillator();
  oscillator.type = type;
  if (typeof frequency === 'number') {
    oscillator.frequency.setValueAtTime(frequency, at);
  } else {
    oscillator.frequency.setValueAtTime(frequency[0], at);
    oscillator.frequency.exponentialRampToValueAtTime(Math.max(1, frequency[1]), at + duration);
  }
  if (detune !== 0) oscillator.detune.setValueAtTime(detune, at);
  oscillator.connect(createEnvelope(context, options, options.attack || 0.008)).connect(output);
  oscillator.start(at);
  oscillator.stop(at + duration + 0.02);
  return oscillator;
};

export interface NoiseOptions extends Envelope {
  /** The frequency of the filter, in Hz. It glides to `filterFrequencyEnd`, if that is set. */
  filterFrequency: number;
  filterFrequencyEnd?: number;
  filter?: BiquadFilterType;
  /** The quality factor of the filter. The higher it is, the more the noise sounds like a tone. */
  q?: number;
}

/** Schedules white noise that goes through a filter, for instance for wind or an explosion. */
export const scheduleNoise = (context: BaseAudioContext, output: AudioNode, options: NoiseOptions): void => {
  const { at, duration, filterFrequency, filterFrequencyEnd = 0, filter = 'bandpass', q = 1 } = options;
  const buffer = context.createBuffer(
    1,
    Math.max(1, Math.floor(context.sampleRate * duration)),
    context.sampleRate,
  );
  const samples = buffer.getChannelData(0);
  for (let i = 0; i < samples.length; i++) samples[i] = Math.random() * 2 - 1;
  const source = context.createBufferSource();
  source.buffer = buffer;
  const filterNode = context.createBiquadFilter();
  filterNode.type = filter;
  filterNode.frequency.setValueAtTime(filterFrequency, at);
  if (filterFrequencyEnd !== 0)
    filterNode.frequency.exponentialRampToValueAtTime(Math.max(1, filterFrequencyEnd), at + duration);
  filterNode.Q.setValueAtTime(q || 1, at);
  source
    .connect(filterNode)
    .connect(createEnvelope(context, options, options.attack || 0.01))
    .connect(output);
  source.start(at);
  source.stop(at + duration + 0.02);
};
