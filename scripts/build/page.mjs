import react from '@vitejs/plugin-react';
import tailwind from '@tailwindcss/vite';
import { build } from 'vite';

export const buildPage = () =>
  build({
    configFile: false,
    logLevel: 'warn',
    root: 'src/renderer',
    base: './',
    plugins: [react(), tailwind()],
    build: { outDir: '../../out/renderer', emptyOutDir: false, target: 'chrome140' },
  });
