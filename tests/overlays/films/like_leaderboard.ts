import type { Thumb } from '../photographWidget.ts';

export const thumb: Thumb = { moment: 1500 };
