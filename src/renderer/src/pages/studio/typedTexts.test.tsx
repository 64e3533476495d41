// @vitest-environment happy-dom
import { act, type ReactNode, StrictMode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Modal } from '../../ui/Modal.tsx';
import { NumberStepper } from '../../ui/NumberStepper.tsx';
import { AmountStepper } from './actions/AmountStepper.tsx';
import { CommitOnBlurField } from './widgetSettings/CommitOnBlurField.tsx';
import { EntryList } from './widgetSettings/EntryList.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

let root: Root;
beforeEach(() => void (root = createRoot(document.body)));
afterEach(() => act(() => root.unmount()));

const getField = (index = 0) => document.querySelectorAll('input')[index]!;
const type = (field: HTMLInputElement, text: string) =>
  act(() => {
    // React ignores changes that are made through its own `value` property.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text);
    field.dispatchEvent(new Event('input', { bubbles: true }));
  });

interface TestFieldProps {
  value: string;
  onChange: (value: string) => void;
}
const FIELDS: readonly { kind: string; Field: (props: TestFieldProps) => ReactNode; appliesAtOnce?: true }[] =
  [
    { kind: 'text', Field: ({ value, onChange }) => <CommitOnBlurField value={value} onCommit={onChange} /> },
    {
      kind: 'threshold',
      Field: ({ value, onChange }) => (
        <NumberStepper commitsOnBlur value={Number(value)} onChange={(number) => onChange(String(number))} />
      ),
    },
    {
      kind: 'amount',
      Field: ({ value, onChange }) => (
        <AmountStepper label="" value={Number(value)} onChange={(number) => onChange(String(number))} />
      ),
      appliesAtOnce: true,
    },
  ];

test.for(FIELDS)(
  'a $kind that arrives from another computer is never mixed with what the streamer types',
  ({ Field, appliesAtOnce }) => {
    let savedValue = '';
    const save = (value: string) => {
      savedValue = value;
      act(() => root.render(<Field value={value} onChange={save} />));
    };
    save('100');
    const field = getField();
    act(() => field.focus());
    save('334');
    expect(field.value).toBe('100');
    type(field, '5');
    save('335');
    type(field, '500');
    expect(field.value).toBe('500');
    if (appliesAtOnce) expect(savedValue).toBe('500');
    save('336');
    expect(field.value).toBe('500');
    act(() => field.blur());
    // A value that arrives after the typed one was applied is newer.
    const lastValue = appliesAtOnce ? '336' : '500';
    expect([savedValue, field.value]).toEqual([lastValue, lastValue]);

    // The streamer only looks at the field.
    act(() => field.focus());
    save('337');
    act(() => field.blur());
    expect([savedValue, field.value]).toEqual(['337', '337']);
  },
);

test('a typed text is saved when a click beside the dialog closes it', () => {
  const onCommit = vi.fn();
  const close = () => act(() => root.render(null));
  act(() =>
    root.render(
      <Modal open title="" onClose={close}>
        <CommitOnBlurField value="Song" onCommit={onCommit} />
      </Modal>,
    ),
  );
  act(() => getField().focus());
  type(getField(), 'Cake');
  const backdrop = document.querySelector('[role=presentation]');
  act(() => void backdrop?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true })));
  expect(getField()).toBeUndefined();
  expect(onCommit).toHaveBeenCalledExactlyOnceWith('Cake');
});

test('a typed threshold is saved when its field disappears, such as at the end of a game', () => {
  const onChange = vi.fn();
  act(() =>
    root.render(
      <StrictMode>
        <NumberStepper commitsOnBlur value={100} onChange={onChange} />
      </StrictMode>,
    ),
  );
  act(() => getField().focus());
  type(getField(), '500');
  expect(onChange).not.toHaveBeenCalled();
  act(() => root.render(null));
  expect(onChange).toHaveBeenCalledExactlyOnceWith(500);
});

test.for([
  { arrives: ['Song', 'Nothing', 'Dance'], saved: ['Song', 'Cake', 'Dance'] },
  { arrives: ['Nothing', 'Dance'], saved: ['Cake', 'Dance'] },
  { arrives: ['Nothing', 'Dance', 'Hug'], saved: ['Cake', 'Dance', 'Hug'] },
  { arrives: ['Nothing', 'Hug'], saved: ['Cake', 'Hug'] },
  { arrives: ['Poem', 'Nothing'], saved: ['Poem', 'Cake'] },
  { arrives: ['Song', 'Dance'], saved: ['Song', 'Dance'] },
  { arrives: ['Song', 'Jump', 'Dance'], saved: ['Song', 'Cake', 'Dance'] },
])('"Cake", typed over "Nothing", is saved as $saved when $arrives arrives', ({ arrives, saved }) => {
  let names: readonly string[] = [];
  const save = (newNames: readonly string[]) => {
    names = newNames;
    act(() =>
      root.render(
        <EntryList
          contents={newNames}
          renderEntry={(entryNumber) => (
            <CommitOnBlurField
              value={newNames[entryNumber - 1] ?? ''}
              onCommit={(name) => save(names.with(entryNumber - 1, name))}
            />
          )}
        />,
      ),
    );
  };
  save(['Song', 'Nothing', 'Dance']);
  const field = getField(1);
  act(() => field.focus());
  type(field, 'Cake');
  save(arrives);
  act(() => field.blur());
  expect(names).toEqual(saved);
});
