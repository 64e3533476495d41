import type { PlaygroundRule } from '../../../src/shared/playground/ruleSchemas.ts';
import {
  addObjects,
  deleteObjects,
  EditError,
  isFiredByViewers,
  changeRules,
  updateObjects,
} from '../model/edits.ts';
import type { PlacedObject, Rule } from '../model/gameFile.ts';
import { describeRule } from '../model/ruleTexts.ts';
import { SHAPE_DEFAULTS } from '../model/shapes.ts';
import { getElement, createElement } from './elements.ts';
import type { GameEditorSession } from './gameEditorSession.ts';
import type { WorldView } from './worldView.ts';

const PAINT_COLORS = [
  '#ff5d5d',
  '#ffb020',
  '#ffe066',
  '#8ee53f',
  '#38b6a5',
  '#6cc5ff',
  '#7c6cf2',
  '#e06c9f',
  '#ffffff',
  '#3a3350',
];

/** Rules that can be added with one click. In Studio, the streamer can choose other gifts for them. */
const RULE_PRESETS: readonly [label: string, rule: PlaygroundRule][] = [
  [
    'A gift helps',
    {
      name: '+5',
      when: { type: 'gift', giftId: 7934, giftName: 'Heart Me' },
      do: { type: 'score', amount: 5 },
    },
  ],
  [
    'A gift hurts',
    { name: '−5', when: { type: 'gift', giftId: 6064, giftName: 'GG' }, do: { type: 'score', amount: -5 } },
  ],
  [
    'A gift resets',
    {
      name: 'Back to the start',
      when: { type: 'gift', giftId: 5655, giftName: 'Rose' },
      do: { type: 'reset' },
    },
  ],
  [
    '100 likes speed up',
    { name: 'A sprint', when: { type: 'likes', count: 100 }, do: { type: 'speed', scale: 1.6, seconds: 8 } },
  ],
];

export function createEditorScreen(
  session: GameEditorSession,
  world: WorldView,
  showMessage: (message: string) => void,
) {
  /** Makes an edit. If it isn't possible, shows the reason. */
  const editOrShowError = (
    label: string,
    createChangedGame: () => Parameters<GameEditorSession['edit']>[1],
  ) => {
    try {
      session.edit(label, createChangedGame());
    } catch (error) {
      if (!(error instanceof EditError)) throw error;
      showMessage(error.message);
    }
  };
  const getGame = () => session.history.game;

  const undoButton = createElement(
    'button',
    { title: 'Undo', onclick: () => session.undoOrRedo(-1) },
    'Undo',
  );
  const redoButton = createElement('button', { title: 'Redo', onclick: () => session.undoOrRedo(1) }, 'Redo');
  const saveButton = createElement('button', { onclick: () => void saveGame() }, 'Save');
  const testButton = createElement(
    'button',
    { className: 'main', onclick: () => session.startTest() },
    'Test',
  );
  getElement('tools').append(undoButton, redoButton, saveButton, testButton);
  const saveGame = () =>
    session.save().then(
      ({ problems }) => showMessage(problems[0] ?? 'Saved.'),
      (error: Error) => showMessage(error.message),
    );

  getElement('shapes').append(
    ...Object.entries(SHAPE_DEFAULTS).map(([shape, { color, label }]) =>
      createElement(
        'button',
        {
          data: { shape },
          style: { '--colour': color },
          onclick: () =>
            editOrShowError(`Add a ${label.toLowerCase()}`, () =>
              addShape(shape as keyof typeof SHAPE_DEFAULTS),
            ),
        },
        createElement('i', {}),
        label,
      ),
    ),
  );
  /** Adds an object where the ground is visible in the middle of the window. */
  const addShape = (shape: keyof typeof SHAPE_DEFAULTS) => {
    const position = world.getGroundPoint(0.5, 0.62, 0) ?? [0, 0, 6];
    const added = addObjects(getGame(), [
      { shape, position: position.map((side) => Math.round(side * 2) / 2) as typeof position },
    ]);
    queueMicrotask(() => session.selectObjects(added.ids));
    return added.game;
  };

  // The streamer may press a button while an assistant changes the game. So buttons aren't created again when the
  // game changes: only their texts and states are updated.
  const getSelectedObject = () => getGame().objects.find(({ id }) => id === session.selectedIds[0]);
  const changeSelected = (label: string, getChange: (object: PlacedObject) => object) => {
    const object = getSelectedObject();
    if (!object) return;
    editOrShowError(label, () =>
      updateObjects(
        getGame(),
        session.selectedIds.map((id) => ({ id, ...getChange(object) })),
      ),
    );
  };
  const deleteSelected = () => editOrShowError('Delete', () => deleteObjects(getGame(), session.selectedIds));
  const raise = ([x, y, z]: PlacedObject['position'], change: number) => [x, Math.max(0, y + change), z];
  const selectedName = createElement('strong', {});
  const colorButtons = PAINT_COLORS.map((color) =>
    createElement('button', {
      title: color,
      style: { background: color },
      onclick: () => changeSelected('Paint', () => ({ color })),
    }),
  );
  const objectChanges: readonly [button: string, label: string, (object: PlacedObject) => object][] = [
    ['Turn', 'Turn', ({ rotation }) => ({ rotation: (rotation + 45) % 360 })],
    ['Up', 'Raise', ({ position }) => ({ position: raise(position, 0.5) })],
    ['Down', 'Lower', ({ position }) => ({ position: raise(position, -0.5) })],
  ];
  getElement('selected').append(
    selectedName,
    createElement('div', { className: 'colours' }, ...colorButtons),
    ...objectChanges.map(([button, label, getChange]) =>
      createElement('button', { onclick: () => changeSelected(label, getChange) }, button),
    ),
    createElement('button', { className: 'danger', onclick: deleteSelected }, 'Delete'),
  );
  const showSelectedObject = () => {
    const object = getSelectedObject();
    getElement('selected').hidden = !object;
    selectedName.textContent = object?.name ?? '';
    for (const button of colorButtons) button.ariaPressed = String(button.title === object?.color);
  };

  const ruleList = createElement('ul', {});
  getElement('rules').append(
    createElement('h2', {}, 'Rules'),
    ruleList,
    createElement(
      'div',
      { className: 'ready' },
      ...RULE_PRESETS.map(([label, rule]) =>
        createElement(
          'button',
          {
            onclick: () => editOrShowError('Add a rule', () => changeRules(getGame(), { add: [rule] }).game),
          },
          `+ ${label}`,
        ),
      ),
    ),
  );
  const createRuleRow = (rule: Rule) => {
    const { when, does } = describeRule(rule);
    return createElement(
      'li',
      { className: isFiredByViewers(rule) ? 'viewers' : '' },
      createElement('span', {}, `When ${when}`),
      createElement('strong', {}, rule.name ?? does),
      createElement('button', {
        title: 'Remove this rule',
        ariaLabel: 'Remove this rule',
        onclick: () =>
          editOrShowError('Remove a rule', () => changeRules(getGame(), { remove: [rule.id] }).game),
      }),
    );
  };
  let ruleRows: ReadonlyMap<Rule, HTMLElement> = new Map();
  const showRules = () => {
    const newRows = new Map(
      getGame().rules.map((rule) => [rule, ruleRows.get(rule) ?? createRuleRow(rule)] as const),
    );
    for (const [rule, row] of ruleRows) if (!newRows.has(rule)) row.remove();
    for (const [index, row] of [...newRows.values()].entries())
      if (ruleList.children[index] !== row) ruleList.insertBefore(row, ruleList.children[index] ?? null);
    ruleRows = newRows;
  };

  handlePointer(session, world, editOrShowError);
  addEventListener('keydown', (event) => {
    if (session.screen !== 'editor' || event.target instanceof HTMLInputElement) return;
    const isCommand = event.ctrlKey || event.metaKey;
    if (event.key === 'Delete' && session.selectedIds.length > 0) deleteSelected();
    else if (isCommand && event.key === 'z') session.undoOrRedo(event.shiftKey ? 1 : -1);
    else if (isCommand && event.key === 's') void saveGame();
    else return;
    event.preventDefault();
  });

  return {
    update() {
      undoButton.disabled = !session.history.canUndo;
      redoButton.disabled = !session.history.canRedo;
      saveButton.disabled = session.isSaved;
      showSelectedObject();
      showRules();
    },
  };
}

/**
 * Handles the mouse: pressing an object selects it, and dragging moves it along the ground. Dragging beside
 * objects turns the camera.
 */
function handlePointer(
  session: GameEditorSession,
  world: WorldView,
  editOrShowError: (label: string, createChangedGame: () => Parameters<GameEditorSession['edit']>[1]) => void,
) {
  const canvas = getElement<HTMLCanvasElement>('stage');
  const getRelativePosition = ({ clientX, clientY }: PointerEvent) =>
    [clientX / canvas.clientWidth, clientY / canvas.clientHeight] as const;
  let drag: {
    id: string;
    startPosition: readonly number[];
    startPoint: readonly number[];
    position: [number, number, number] | null;
  } | null = null;

  canvas.addEventListener('pointerdown', (event) => {
    if (session.screen !== 'editor') return;
    canvas.setPointerCapture(event.pointerId);
    const id = event.button === 0 ? world.findObjectAt(...getRelativePosition(event)) : null;
    const object = session.history.game.objects.find((each) => each.id === id);
    session.selectObjects(object ? [object.id] : []);
    const startPoint = object && world.getGroundPoint(...getRelativePosition(event), object.position[1]);
    drag =
      object && startPoint
        ? { id: object.id, startPosition: object.position, startPoint, position: null }
        : null;
  });
  canvas.addEventListener('pointermove', (event) => {
    if (session.screen !== 'editor' || !canvas.hasPointerCapture(event.pointerId)) return;
    const { movementX: x, movementY: y } = event;
    // An assistant has deleted the object.
    if (!session.history.game.objects.some(({ id }) => id === drag?.id)) drag = null;
    if (!drag) {
      if (event.buttons === 1) world.orbit(-x * 0.006, y * 0.005);
      else world.pan(-x * 0.0018, y * 0.0018);
      return;
    }
    const [fromX = 0, height = 0, fromZ = 0] = drag.startPosition;
    const point = world.getGroundPoint(...getRelativePosition(event), height);
    if (!point) return;
    const roundToHalf = (value: number) => Math.round(value * 2) / 2;
    drag.position = [
      roundToHalf(fromX + point[0] - (drag.startPoint[0] ?? 0)),
      height,
      roundToHalf(fromZ + point[2] - (drag.startPoint[2] ?? 0)),
    ];
    const { id, position } = drag;
    // Only show the new position. It becomes one step of the undo history when the mouse button is released.
    world.setGame(moveObject(session, id, position), [id]);
  });
  canvas.addEventListener('pointerup', () => {
    const { id, position } = drag ?? {};
    drag = null;
    if (id && position) editOrShowError('Move', () => moveObject(session, id, position));
  });
  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
  canvas.addEventListener('wheel', (event) => world.zoom(event.deltaY > 0 ? 1.12 : 0.89), { passive: true });
}

const moveObject = ({ history }: GameEditorSession, id: string, position: [number, number, number]) =>
  updateObjects(history.game, [{ id, position }]);
