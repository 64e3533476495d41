import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { Shape } from './gameFile.ts';

/** The default size in metres, the color and the name of each shape. Models have their own defaults. */
export const SHAPE_DEFAULTS: Readonly<
  Record<Exclude<Shape, 'model'>, { size: Vec3; color: string; label: string }>
> = {
  platform: { size: [4, 0.5, 4], color: '#7c6cf2', label: 'Platform' },
  block: { size: [2, 2, 2], color: '#ffb020', label: 'Block' },
  ramp: { size: [3, 2, 5], color: '#38b6a5', label: 'Ramp' },
  wall: { size: [6, 3, 0.6], color: '#e06c9f', label: 'Wall' },
  pillar: { size: [1.2, 4, 1.2], color: '#f4efe6', label: 'Pillar' },
  ball: { size: [1.4, 1.4, 1.4], color: '#ff6b6b', label: 'Ball' },
  coin: { size: [0.9, 0.9, 0.2], color: '#ffd23f', label: 'Coin' },
  spikes: { size: [2, 0.7, 2], color: '#b9c0d0', label: 'Spikes' },
  pad: { size: [2, 0.3, 2], color: '#5dfc93', label: 'Pad' },
  flag: { size: [1, 3, 1], color: '#ff4d6d', label: 'Flag' },
};

export interface LibraryModel {
  id: string;
  name: string;
  category: string;
  tags: readonly string[];
  size: Vec3;
  color: string;
}

export const MODEL_CATEGORIES = [
  'characters',
  'enemies',
  'vehicles',
  'platforms',
  'buildings',
  'nature',
  'hazards',
  'props',
] as const;

const defineModel = (
  id: string,
  name: string,
  category: (typeof MODEL_CATEGORIES)[number],
  size: Vec3,
  color: string,
  ...tags: string[]
): LibraryModel => ({ id, name, category, tags, size, color });

/** The models that can be placed in a game. */
export const MODEL_LIBRARY: readonly LibraryModel[] = [
  defineModel('playground.puddle', 'Puddle', 'characters', [1, 1.2, 1], '#8ee53f', 'frog', 'mascot', 'hero'),
  defineModel('playground.robot', 'Robot', 'characters', [1, 1.5, 0.8], '#9fb4d8', 'metal', 'hero'),
  defineModel('playground.ghost', 'Ghost', 'enemies', [1, 1.4, 1], '#f2f0ff', 'spooky'),
  defineModel('playground.car', 'Little car', 'vehicles', [1.8, 1.3, 3.2], '#ff5d5d', 'road', 'traffic'),
  defineModel('playground.cloud', 'Cloud', 'platforms', [4, 1, 3], '#ffffff', 'sky', 'soft'),
  defineModel('playground.house', 'House', 'buildings', [5, 5, 5], '#f3c27a', 'village', 'home'),
  defineModel('playground.tree', 'Tree', 'nature', [2.4, 4, 2.4], '#3f9c4d', 'forest', 'green'),
  defineModel('playground.rock', 'Rock', 'nature', [2, 1.4, 1.8], '#8b8795', 'stone'),
  defineModel('playground.cactus', 'Cactus', 'hazards', [1.2, 2, 1.2], '#2f8f5b', 'desert', 'prickly'),
  defineModel('playground.crate', 'Crate', 'props', [1.4, 1.4, 1.4], '#b98145', 'wood', 'box'),
  defineModel('playground.lamp', 'Street lamp', 'props', [0.8, 4, 0.8], '#ffe9a8', 'light', 'street'),
];

export const findModel = (id: string | undefined) => MODEL_LIBRARY.find((each) => each.id === id);

export const getShapeDefaults = (shape: Shape, modelId?: string) =>
  (shape === 'model' ? findModel(modelId) : SHAPE_DEFAULTS[shape]) ?? SHAPE_DEFAULTS.block;
