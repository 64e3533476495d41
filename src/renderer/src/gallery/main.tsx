import { createRoot } from 'react-dom/client';
import '../styles/app.css';
import { loadAllTexts } from '../i18n/index.ts';
import { syncStoredTheme } from '../styles/launcherThemes.ts';
import { ComponentGallery } from './ComponentGallery.tsx';

syncStoredTheme();
await loadAllTexts('en');
const root = document.getElementById('root');
if (root) createRoot(root).render(<ComponentGallery />);
