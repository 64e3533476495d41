/**
 * Converts seconds to samples at one shared rate.
 */
export const SAMPLE_RATE = 44_100;

/**
 * Even 0 seconds gives 1, which `Wave.delay` subtracts again.
 */
export const toSampleCount = (seconds: number): number => Math.max(1, Math.round(seconds * SAMPLE_RATE));
