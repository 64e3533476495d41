/**
 * For pages that nobody looks at: everything has its place and can be clicked, and the processor, which draws most of
 * the time, draws none of it.
 *
 * Sent to pages as source: it may use nothing from outside itself.
 */
export const drawNothing = (): void => {
  const look = new CSSStyleSheet();
  look.replaceSync('html { opacity: 0 !important }');
  document.adoptedStyleSheets = [...document.adoptedStyleSheets, look];
  const nothing = () => {};
  Object.assign(WebGL2RenderingContext.prototype, {
    drawArrays: nothing,
    drawElements: nothing,
    drawArraysInstanced: nothing,
    drawElementsInstanced: nothing,
  });
  // Canvases that aren't on the page are there to measure or to prepare something.
  const pen = CanvasRenderingContext2D.prototype;
  for (const name of ['drawImage', 'fill', 'fillRect', 'fillText', 'stroke', 'strokeText'] as const) {
    const draw = pen[name] as (...how: unknown[]) => void;
    Object.assign(pen, {
      [name](this: CanvasRenderingContext2D, ...how: unknown[]) {
        if (!this.canvas.isConnected) Reflect.apply(draw, this, how);
      },
    });
  }
};
