import type { Thumb } from '../photographWidget.ts';

export const thumb: Thumb = { query: { title: 'SPIN TO WIN', idle: 'off' } };
