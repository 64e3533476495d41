export const RATE = 44_100;

export const samples = (seconds: number): number => Math.max(1, Math.round(seconds * RATE));
