import { createRoot } from 'react-dom/client';
import '../styles/app.css';
import { applyStoredTheme } from '../styles/launcherThemes.ts';
import { Gallery } from './Gallery.tsx';

applyStoredTheme();
const root = document.getElementById('root');
if (root) createRoot(root).render(<Gallery />);
