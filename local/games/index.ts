export { buildGamePackage } from './package.ts';
