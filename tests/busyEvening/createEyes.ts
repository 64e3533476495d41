interface Point {
  x: number;
  y: number;
}

/**
 * Returns functions that see a page as the streamer does. They run in the page, so this function must not use anything
 * from outside.
 */
export function createEyes() {
  const TEXT_FIELDS = 'textarea, input:not([type=checkbox], [type=radio], [type=range], [type=color])';
  const CONTROLS = 'button, a, [role=option], [role=menuitem]';
  const DRAGGABLE = '[data-element], input[type=range]';

  /** The dialog or menu that the streamer uses, or the whole page. */
  let area: Element = document.body;
  /** What the streamer is about to click, and its text at that time. */
  let seenControl: { element: Element; text: string } | null = null;
  let clickedElement: Element | null = null;
  let draggedElement: Element | undefined;
  /** Something on the page before it is scrolled. */
  let scrolled = { element: document.body as Element, y: 0, pageHeight: 0 };

  /** Returns null while the element at this point ignores clicks, such as a message that has just appeared. */
  const findAt = ({ x, y }: Point, selector: string) => {
    // The browser reports what lies behind such elements, but the streamer sees them.
    const ignoringElements = [...document.querySelectorAll<HTMLElement>('[style*="pointer-events: none"]')];
    for (const { style } of ignoringElements) style.pointerEvents = 'auto';
    const foundElement = document.elementFromPoint(x, y);
    for (const { style } of ignoringElements) style.pointerEvents = 'none';
    if (ignoringElements.some((element) => element.contains(foundElement))) return null;
    return foundElement?.closest(selector) ?? null;
  };
  const getCenter = (element: Element): Point => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return { x: Math.round(x + width / 2), y: Math.round(y + height / 2) };
  };
  /** Returns the elements that can be used and that nothing covers. */
  const findUsable = (selector: string) =>
    [...area.querySelectorAll(selector)].filter(
      (element) =>
        !element.matches(':disabled, [readonly]') && findAt(getCenter(element), selector) === element,
    );
  /** The text of a control and of its row. Numbers are left out: they may count something. */
  const getText = (control: Element) =>
    [
      // A button with this attribute always does the same, but its text is a status.
      control.getAttribute('data-action') ?? control.getAttribute('aria-label') ?? control.textContent,
      control.closest('li, article')?.textContent,
    ]
      .map((text) => text?.replace(/\d+/g, '').slice(0, 40) ?? '')
      .join(' in ');
  /** Returns the largest element that scrolls. */
  const findScroller = () =>
    [area, ...area.querySelectorAll('*')]
      .filter(
        (element) =>
          element.clientHeight > 100 &&
          element.scrollHeight > element.clientHeight + 40 &&
          /auto|scroll/.test(getComputedStyle(element).overflowY),
      )
      .toSorted((a, b) => b.clientWidth * b.clientHeight - a.clientWidth * a.clientHeight)[0];

  // Note what is clicked, and then stop the event, so that the page stays open. The launcher's own listeners, which
  // ignore some clicks, come before this one. Some lists already react when the mouse button is pressed.
  let hasEffect = true;
  const noteClick = (event: Event) => {
    const target = event.target as Element;
    if (hasEffect || (event.type === 'mousedown' && !target.closest('[role=option]'))) return;
    clickedElement = target;
    event.preventDefault();
    event.stopPropagation();
  };
  for (const type of ['mousedown', 'click']) document.documentElement.addEventListener(type, noteClick, true);

  return {
    /** Returns the positions of all controls. */
    describePositions: () => JSON.stringify(findUsable(`${CONTROLS}, ${TEXT_FIELDS}`).map(getCenter)),
    /** From now on, clicks have no effect, and only the topmost dialog or menu is used. */
    start() {
      const dialogs = [...document.querySelectorAll('[role=dialog], [role=listbox], [role=menu]')];
      area = dialogs.findLast((dialog) => dialog.checkVisibility()) ?? document.body;
      hasEffect = false;
    },
    /** Returns whether the dialog is still open. */
    stop() {
      const isOpen = area.checkVisibility();
      area = document.body;
      hasEffect = true;
      return isOpen;
    },

    findCenter: () => getCenter(area),
    findTextFields: () =>
      (findUsable(TEXT_FIELDS) as HTMLInputElement[]).map((field) => ({
        ...getCenter(field),
        text: field.value,
        maxLength: field.maxLength === -1 ? Infinity : field.maxLength,
      })),
    readFocusedText() {
      const field = document.activeElement as HTMLInputElement;
      return field.matches(TEXT_FIELDS) ? field.value : `nothing: the focus is on "${getText(field)}"`;
    },

    /**
     * Scrolls to the start. Returns a point from which the wheel scrolls, and one without a control, where a click moves
     * the focus. Null if there is nothing to scroll.
     */
    startScrolling() {
      const scroller = findScroller();
      if (!scroller) return null;
      scroller.scrollTo(0, 0);
      // Let the focus move here, so that the keys scroll this element and not the page around it.
      if (!scroller.hasAttribute('tabindex')) scroller.setAttribute('tabindex', '-1');
      const { x, y } = scroller.getBoundingClientRect();
      const { clientWidth: width, clientHeight: height } = scroller;
      const points = [0.5, 0.6, 0.7, 0.8, 0.9].flatMap((down) =>
        Array.from({ length: 40 }, (_, index) => ({ x: x + 4 + (width * index) / 40, y: y + height * down })),
      );
      const emptyPoint = points.find(
        (point) =>
          scroller.contains(document.elementFromPoint(point.x, point.y)) &&
          !findAt(point, `${CONTROLS}, ${TEXT_FIELDS}, label, iframe`),
      );
      return { wheelPoint: { x: x + width / 2, y: y + height / 2 }, emptyPoint };
    },
    isScrollerFocused: () => findScroller()?.contains(document.activeElement) === true,
    rememberScrollPosition() {
      const scroller = findScroller();
      if (!scroller) return;
      const { x, y, width } = scroller.getBoundingClientRect();
      const element = document.elementFromPoint(x + width / 2, Math.max(0, y) + 60) ?? scroller;
      scrolled = { element, y: element.getBoundingClientRect().y, pageHeight: scroller.scrollHeight };
    },
    /** Returns how far the content has moved, and how far it is to its end. New content at the end is ignored. */
    measureScrolling() {
      const { scrollTop, clientHeight } = findScroller() ?? area;
      const px = Math.round(scrolled.y - scrolled.element.getBoundingClientRect().y);
      return { px, pages: px / clientHeight, pxToEnd: scrolled.pageHeight - clientHeight - scrollTop };
    },

    /** Returns the center of a slider or of a widget on the canvas. */
    findDraggable() {
      draggedElement = findUsable(DRAGGABLE)[0];
      return draggedElement && getCenter(draggedElement);
    },
    /** Returns how far the point is from the left edge of the dragged widget, or from the slider's thumb, in px. */
    measureDistanceToDragged(point: Point) {
      if (!draggedElement?.isConnected) return Infinity;
      const { x, width } = draggedElement.getBoundingClientRect();
      const thumbX =
        draggedElement instanceof HTMLInputElement
          ? (width * Number(draggedElement.value)) / Number(draggedElement.max)
          : 0;
      return Math.round(point.x - x - thumbX);
    },

    findControls: () => findUsable(CONTROLS).map(getCenter),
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
      const clickedText = clickedControl ? getText(clickedControl) : 'nothing';
      // The control itself may have changed, such as from "Connect" to "Disconnect", or be disabled until the connection
      // returns. Then the click must do nothing.
      const hasChanged = !element.isConnected || getText(element) !== text || element.matches(':disabled');
      return clickedText === text || (hasChanged && !clickedControl)
        ? null
        : `clicked "${clickedText}" instead of "${text}"`;
    },
  };
}

export type Eyes = ReturnType<typeof createEyes>;
