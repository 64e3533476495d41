/** Shows a ring that grows around a point of the page and disappears. All lengths are in px. */
export const showShockwave = (x: number, y: number, diameter: number, color: string, thickness = 4): void => {
  const ring = document.createElement('div');
  ring.className = 'wk-ring';
  Object.assign(ring.style, {
    position: 'fixed',
    zIndex: '50',
    left: `${x}px`,
    top: `${y}px`,
    width: `${diameter}px`,
    height: `${diameter}px`,
    borderColor: color,
    borderWidth: `${thickness}px`,
  });
  document.body.append(ring);
  setTimeout(() => ring.remove(), 760);
};
