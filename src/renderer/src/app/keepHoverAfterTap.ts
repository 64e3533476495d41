/**
 * A lifted finger leaves at once, and with it would go what came with the pointer: a row's buttons, a day's value. For
 * the page it leaves what it has tapped only when it touches the next thing, or when the mouse moves.
 */
export function keepTapped(): () => void {
  let tapped: EventTarget[] = [];
  const follow = (event: PointerEvent) => {
    const isFinger = event.pointerType === 'touch';
    if (event.type === 'pointerup') {
      if (isFinger) tapped = event.composedPath();
    } else if (event.type === 'pointerout') {
      if (isFinger && tapped.length > 0) event.stopPropagation();
    } else {
      // Its own tap may have taken it away.
      const left = tapped.find((place) => place instanceof Element && place.isConnected);
      tapped = [];
      left?.dispatchEvent(new PointerEvent('pointerout', { bubbles: true, relatedTarget: event.target }));
    }
  };
  const keeping = new AbortController();
  for (const type of ['pointerup', 'pointerout', 'pointerdown', 'pointermove'] as const)
    document.addEventListener(type, follow, { capture: true, signal: keeping.signal });
  return () => keeping.abort();
}
