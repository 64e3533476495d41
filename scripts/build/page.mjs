import react from '@vitejs/plugin-react';
import tailwind from '@tailwindcss/vite';
import { build } from 'vite';
import { cataloguePlugin } from './catalogue.mjs';

export const buildPage = () =>
  build({
    configFile: false,
    logLevel: 'warn',
    root: 'src/renderer',
    base: './',
    plugins: [react(), tailwind(), cataloguePlugin()],
    build: { outDir: '../../out/renderer', emptyOutDir: false, target: 'chrome140' },
  });
