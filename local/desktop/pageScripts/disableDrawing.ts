/**
 * Saves processor time for pages that nobody sees, e.g. in tests. All elements keep their positions and can
 * be clicked, but nothing is drawn.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const disableDrawing = (): void => {
  const styles = new CSSStyleSheet();
  styles.replaceSync('html { opacity: 0 !important }');
  document.adoptedStyleSheets = [...document.adoptedStyleSheets, styles];
  const doNothing = () => {};
  Object.assign(WebGL2RenderingContext.prototype, {
    drawArrays: doNothing,
    drawElements: doNothing,
    drawArraysInstanced: doNothing,
    drawElementsInstanced: doNothing,
  });
  // Still draw on canvases that aren't part of the document: the page reads their pixels, e.g. to measure
  // something.
  const context = CanvasRenderingContext2D.prototype;
  for (const name of ['drawImage', 'fill', 'fillRect', 'fillText', 'stroke', 'strokeText'] as const) {
    const draw = context[name] as (...args: unknown[]) => void;
    Object.assign(context, {
      [name](this: CanvasRenderingContext2D, ...args: unknown[]) {
        if (!this.canvas.isConnected) Reflect.apply(draw, this, args);
      },
    });
  }
};
