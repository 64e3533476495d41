import type { PlaygroundRule } from '../../../src/shared/playground/ruleSchemas.ts';
import {
  addObjects,
  deleteObjects,
  EditFault,
  isViewersRule,
  setRules,
  updateObjects,
} from '../model/edits.ts';
import { sentenceOf } from '../model/sentences.ts';
import { SHAPES } from '../model/shapes.ts';
import { find, make } from './elements.ts';
import type { Workshop } from './workshop.ts';
import type { World } from './world3d.ts';

const COLOURS = [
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

/** Rules to begin with: which gift fires them, the streamer chooses in Studio. */
const READY_RULES: readonly [label: string, rule: PlaygroundRule][] = [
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

export function createEditorScreen(workshop: Workshop, world: World, say: (words: string) => void) {
  /** Makes an edit, or says why it can't be made. */
  const edit = (label: string, change: () => Parameters<Workshop['edit']>[1]) => {
    try {
      workshop.edit(label, change());
    } catch (error) {
      if (!(error instanceof EditFault)) throw error;
      say(error.message);
    }
  };
  const game = () => workshop.history.game;

  const undo = make('button', { title: 'Undo', onclick: () => workshop.move(-1) }, 'Undo');
  const redo = make('button', { title: 'Redo', onclick: () => workshop.move(1) }, 'Redo');
  const save = make('button', { onclick: () => void store() }, 'Save');
  const test = make('button', { className: 'main', onclick: () => workshop.test() }, 'Test');
  find('tools').append(undo, redo, save, test);
  const store = () =>
    workshop.save().then(
      ({ problems }) => say(problems[0] ?? 'Saved.'),
      (error: Error) => say(error.message),
    );

  find('shapes').append(
    ...Object.entries(SHAPES).map(([shape, { color, label }]) =>
      make(
        'button',
        {
          data: { shape },
          style: { '--colour': color },
          onclick: () => edit(`Add a ${label.toLowerCase()}`, () => place(shape as keyof typeof SHAPES)),
        },
        make('i', {}),
        label,
      ),
    ),
  );
  /** In front of what was placed last, where the camera looks. */
  const place = (shape: keyof typeof SHAPES) => {
    const at = world.pointOnGround(0.5, 0.62, 0) ?? [0, 0, 6];
    const added = addObjects(game(), [
      { shape, position: at.map((side) => Math.round(side * 2) / 2) as typeof at },
    ]);
    queueMicrotask(() => workshop.select(added.ids));
    return added.game;
  };

  const showSelected = () => {
    const [id] = workshop.selected;
    const object = game().objects.find((each) => each.id === id);
    const panel = find('selected');
    panel.hidden = !object;
    if (!object) return;
    const change = (label: string, update: object) =>
      edit(label, () =>
        updateObjects(
          game(),
          workshop.selected.map((each) => ({ id: each, ...update })),
        ),
      );
    panel.replaceChildren(
      make('strong', {}, object.name),
      make(
        'div',
        { className: 'colours' },
        ...COLOURS.map((color) =>
          make('button', {
            title: color,
            ariaPressed: String(color === object.color),
            style: { background: color },
            onclick: () => change('Paint', { color }),
          }),
        ),
      ),
      make('button', { onclick: () => change('Turn', { rotation: (object.rotation + 45) % 360 }) }, 'Turn'),
      make('button', { onclick: () => change('Raise', { position: raised(object.position, 0.5) }) }, 'Up'),
      make('button', { onclick: () => change('Lower', { position: raised(object.position, -0.5) }) }, 'Down'),
      make('button', { className: 'danger', onclick: remove }, 'Delete'),
    );
  };
  const raised = ([x, y, z]: readonly [number, number, number], by: number) => [x, Math.max(0, y + by), z];
  const remove = () => edit('Delete', () => deleteObjects(game(), workshop.selected));

  const showRules = () => {
    const rows = game().rules.map((rule) => {
      const { when, does } = sentenceOf(rule);
      return make(
        'li',
        { className: isViewersRule(rule) ? 'viewers' : '' },
        make('span', {}, `When ${when}`),
        make('strong', {}, rule.name ?? does),
        make('button', {
          title: 'Remove this rule',
          ariaLabel: 'Remove this rule',
          onclick: () => edit('Remove a rule', () => setRules(game(), { remove: [rule.id] }).game),
        }),
      );
    });
    find('rules').replaceChildren(
      make('h2', {}, 'Rules'),
      make('ul', {}, ...rows),
      make(
        'div',
        { className: 'ready' },
        ...READY_RULES.map(([label, rule]) =>
          make(
            'button',
            { onclick: () => edit('Add a rule', () => setRules(game(), { add: [rule] }).game) },
            `+ ${label}`,
          ),
        ),
      ),
    );
  };

  connectPointer(workshop, world, edit);
  addEventListener('keydown', (event) => {
    if (workshop.place !== 'editor' || event.target instanceof HTMLInputElement) return;
    const isCommand = event.ctrlKey || event.metaKey;
    if (event.key === 'Delete' && workshop.selected.length > 0) remove();
    else if (isCommand && event.key === 'z') workshop.move(event.shiftKey ? 1 : -1);
    else if (isCommand && event.key === 's') void store();
    else return;
    event.preventDefault();
  });

  return {
    show() {
      undo.disabled = !workshop.history.canUndo;
      redo.disabled = !workshop.history.canRedo;
      save.disabled = workshop.isSaved;
      showSelected();
      showRules();
    },
  };
}

/** A press on an object selects and drags it along the ground; beside one, it turns the camera. */
function connectPointer(
  workshop: Workshop,
  world: World,
  edit: (label: string, change: () => Parameters<Workshop['edit']>[1]) => void,
) {
  const canvas = find<HTMLCanvasElement>('stage');
  const placeOf = ({ clientX, clientY }: PointerEvent) =>
    [clientX / canvas.clientWidth, clientY / canvas.clientHeight] as const;
  let held: {
    id: string;
    from: readonly number[];
    grip: readonly number[];
    to: [number, number, number] | null;
  } | null = null;

  canvas.addEventListener('pointerdown', (event) => {
    if (workshop.place !== 'editor') return;
    canvas.setPointerCapture(event.pointerId);
    const id = event.button === 0 ? world.pick(...placeOf(event)) : null;
    const object = workshop.history.game.objects.find((each) => each.id === id);
    workshop.select(object ? [object.id] : []);
    const grip = object && world.pointOnGround(...placeOf(event), object.position[1]);
    held = object && grip ? { id: object.id, from: object.position, grip, to: null } : null;
  });
  canvas.addEventListener('pointermove', (event) => {
    if (workshop.place !== 'editor' || !canvas.hasPointerCapture(event.pointerId)) return;
    const { movementX: x, movementY: y } = event;
    if (!held) {
      if (event.buttons === 1) world.orbit(-x * 0.006, y * 0.005);
      else world.slide(-x * 0.0018, y * 0.0018);
      return;
    }
    const [fromX = 0, height = 0, fromZ = 0] = held.from;
    const now = world.pointOnGround(...placeOf(event), height);
    if (!now) return;
    const half = (value: number) => Math.round(value * 2) / 2;
    held.to = [
      half(fromX + now[0] - (held.grip[0] ?? 0)),
      height,
      half(fromZ + now[2] - (held.grip[2] ?? 0)),
    ];
    const { id, to } = held;
    // Shown at once, and one step of the history when it is let go.
    world.show(moved(workshop, id, to), [id]);
  });
  canvas.addEventListener('pointerup', () => {
    const { id, to } = held ?? {};
    held = null;
    if (id && to) edit('Move', () => moved(workshop, id, to));
  });
  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
  canvas.addEventListener('wheel', (event) => world.zoom(event.deltaY > 0 ? 1.12 : 0.89), { passive: true });
}

const moved = ({ history }: Workshop, id: string, position: [number, number, number]) =>
  updateObjects(history.game, [{ id, position }]);
