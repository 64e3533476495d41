const isIn = ({ target }: MouseEvent, selector: string) =>
  target instanceof Element && target.closest(selector) !== null;

/** What a button opens may put text under the pointer: the second press of a double click marks no word of it. */
export function keepTextsFromDoubleClicks(): () => void {
  let isOfButton = false;
  const press = (event: MouseEvent) => {
    if (event.detail < 2) isOfButton = isIn(event, 'button');
    else if (isOfButton && !isIn(event, 'input, textarea')) event.preventDefault();
  };
  document.addEventListener('mousedown', press, true);
  return () => document.removeEventListener('mousedown', press, true);
}
