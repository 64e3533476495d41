// Styles and scripts of the page are read while the document's own first frame is on screen.
void import('./start.tsx');
