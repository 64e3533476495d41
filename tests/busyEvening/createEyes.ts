interface Point {
  x: number;
  y: number;
}

/**
 * Returns functions that see the page as the streamer does. They run in the page, so this function must not use
 * anything from outside.
 */
export function createEyes() {
  const TEXT_FIELDS = 'textarea, input:not([type=checkbox], [type=radio], [type=range], [type=color])';
  const CONTROLS = 'button, a, [role=option], [role=menuitem]';
  const DRAGGABLE = '[data-element], input[type=range]';
  /** What the streamer is about to click, and its text at that time. */
  let seenControl: { element: Element; text: string } | null = null;
  let clickedElement: Element | null = null;
  /** Something in the middle of the page, by which scrolling is measured. */
  let scrolledElement: Element | null = null;
  let yBeforeScrolling = 0;
  let heightBeforeScrolling = 0;

  /** The topmost dialog or menu. If none is open, the whole page. */
  const getArea = (): Element =>
    [...document.querySelectorAll('[role=dialog], [role=listbox], [role=menu]')]
      .filter((element) => element.checkVisibility())
      .at(-1) ?? document.body;
  const findAt = ({ x, y }: Point, selector: string) =>
    document.elementFromPoint(x, y)?.closest(selector) ?? null;
  const getCenter = (element: Element): Point => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return { x: Math.round(x + width / 2), y: Math.round(y + height / 2) };
  };
  /** Returns the elements in the area that nothing covers. */
  const findVisible = (selector: string) =>
    [...getArea().querySelectorAll(selector)].filter(
      (element) => !element.matches(':disabled, [readonly]') && findAt(getCenter(element), selector) === element,
    );
  /** The text of a control and its row. Numbers are left out: they may count something. */
  const getText = (control: Element) =>
    [control.getAttribute('aria-label') ?? control.textContent, control.closest('li, article')?.textContent]
      .map((text) => text?.replace(/\d+/g, '').slice(0, 40))
      .join(' in ');
  const findScrollArea = () =>
    [getArea(), ...getArea().querySelectorAll('*')]
      .filter(
        (element) =>
          element.clientHeight > 100 &&
          element.scrollHeight > element.clientHeight + 40 &&
          /auto|scroll/.test(getComputedStyle(element).overflowY),
      )
      .toSorted((a, b) => b.clientWidth * b.clientHeight - a.clientWidth * a.clientHeight)[0];

  // Note what is clicked, and then stop the event, so that the page stays open. The launcher's own listeners,
  // which ignore some clicks, come before this one. Some lists already react to the pressed button.
  let hasEffect = true;
  const noteClick = (event: Event) => {
    const target = event.target as Element;
    if (hasEffect || (event.type === 'mousedown' && !target.closest('[role=option]'))) return;
    clickedElement = target;
    event.preventDefault();
    event.stopPropagation();
  };
  for (const type of ['mousedown', 'click'])
    document.documentElement.addEventListener(type, noteClick, { capture: true });

  return {
    /** Sets whether clicks have an effect. */
    setClicksHaveEffect: (isOn: boolean) => void (hasEffect = isOn),

    findTextFields: () =>
      (findVisible(TEXT_FIELDS) as HTMLInputElement[]).map((field) => ({
        ...getCenter(field),
        previousText: field.value,
        maxLength: field.maxLength === -1 ? Infinity : field.maxLength,
      })),
    readFocusedText: () => {
      const field = document.activeElement as HTMLInputElement;
      return field.matches(TEXT_FIELDS) ? field.value : `the focus is on "${getText(field)}"`;
    },

    /**
     * Scrolls to the start. Returns a point from which the wheel scrolls, and one without a control, where a click
     * moves the focus.
     */
    startScrolling() {
      const scrollArea = findScrollArea();
      if (!scrollArea) return null;
      scrollArea.scrollTo(0, 0);
      // Let the focus move here, so that the keys scroll this area and not the page around it.
      if (!scrollArea.hasAttribute('tabindex')) scrollArea.setAttribute('tabindex', '-1');
      const { x, y } = scrollArea.getBoundingClientRect();
      const { clientWidth: width, clientHeight: height } = scrollArea;
      const isEmpty = (point: Point) =>
        scrollArea.contains(document.elementFromPoint(point.x, point.y)) &&
        !findAt(point, `${CONTROLS}, ${TEXT_FIELDS}, label, iframe`);
      const emptyPoint = [0.5, 0.6, 0.7, 0.8, 0.9]
        .flatMap((down) =>
          Array.from({ length: 40 }, (_, index) => ({ x: x + (width * index) / 40 + 4, y: y + height * down })),
        )
        .find(isEmpty);
      return { wheelPoint: { x: x + width / 2, y: y + height / 2 }, emptyPoint };
    },
    hasScrollAreaFocus: () => findScrollArea()?.contains(document.activeElement) === true,
    rememberScrollPosition() {
      const scrollArea = findScrollArea()!;
      const { x, y, width } = scrollArea.getBoundingClientRect();
      scrolledElement = document.elementFromPoint(x + width / 2, Math.max(0, y) + 60)!;
      yBeforeScrolling = scrolledElement.getBoundingClientRect().y;
      heightBeforeScrolling = scrollArea.scrollHeight;
    },
    /** Returns how far the content has moved, and whether what was its end has been reached. */
    measureScrolling() {
      const { scrollTop, clientHeight } = findScrollArea() ?? { scrollTop: NaN, clientHeight: NaN };
      return {
        px: Math.round(yBeforeScrolling - (scrolledElement?.getBoundingClientRect().y ?? NaN)),
        pages: (yBeforeScrolling - (scrolledElement?.getBoundingClientRect().y ?? NaN)) / clientHeight,
        debug: `${scrollTop} ${clientHeight} ${document.activeElement?.outerHTML.slice(0, 50)} ${scrolledElement?.isConnected} ${findScrollArea()?.outerHTML.slice(0, 40)} ${[...document.querySelectorAll('[role=dialog]')].filter((e) => e.checkVisibility()).length}`,
        isAtEnd: scrollTop + clientHeight > heightBeforeScrolling - 40,
      };
    },

    findDraggable: () => findVisible(DRAGGABLE).map(getCenter)[0],
    /** Returns where on the dragged element the point is. For a slider: from 0 to 1, how far right it is. */
    locateOnDragged(point: Point) {
      const element = findAt(point, DRAGGABLE);
      if (!element) return null;
      const { x, y, width } = element.getBoundingClientRect();
      if (element instanceof HTMLInputElement)
        return Math.abs((point.x - x) / width - Number(element.value) / Number(element.max)) < 0.1 ? 'on the thumb' : 'beside the thumb';
      return `${Math.round(point.x - x)} ${Math.round(point.y - y)}`;
    },

    findControls: () => findVisible(CONTROLS).map(getCenter),
    lookAt(point: Point) {
      const element = findAt(point, CONTROLS);
      seenControl = element && { element, text: getText(element) };
      clickedElement = null;
    },
    /** Returns null if the click has reached the control that the streamer saw. */
    findClickFault() {
      if (!seenControl) return null;
      const { element, text } = seenControl;
      const clickedControl = clickedElement?.closest(CONTROLS);
      const clickedText = clickedControl && getText(clickedControl);
      if (clickedText === text) return null;
      // The control itself has changed, such as "Connect" to "Disconnect". Then the click must do nothing.
      if (!clickedControl && (!element.isConnected || getText(element) !== text)) return null;
      return `clicked "${clickedText}" instead of "${text}"`;
    },
  };
}

export type Eyes = ReturnType<typeof createEyes>;
