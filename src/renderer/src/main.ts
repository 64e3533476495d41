// Loads the page separately, so that the browser can paint the first frame of `index.html` before it reads
// scripts and styles.
void import('./start.tsx');
