import { useEffect, useRef, useState } from 'react';
import { prefersReducedMotion } from '../cards/prefersReducedMotion.ts';
import { Button } from '../ui/Button.tsx';
import { Modal } from '../ui/Modal.tsx';
import { SegmentedControl } from '../ui/SegmentedControl.tsx';
import { RoomSpecimen } from './RoomSpecimen.tsx';
import { Chapter, Specimen } from './Specimen.tsx';

const files = import.meta.glob<string>('../../public/room3d/*.glb', {
  eager: true,
  query: '?url',
  import: 'default',
});
const models = new Map(
  Object.entries(files).map(([path, address]) => [path.replace(/^.*\/|\.glb$/g, ''), address]),
);

const ModelView = ({ address }: { address: string }) => {
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    let isGone = false;
    let end: (() => void) | undefined;
    void import('./showModel3d.ts').then(({ showModel }) => {
      if (!isGone && place.current) end = showModel(place.current, address, prefersReducedMotion());
    });
    return () => {
      isGone = true;
      end?.();
    };
  }, [address]);
  return <div ref={place} data-model className="h-80 w-full overflow-hidden rounded-xl" />;
};

export function ModelChapter() {
  const [model, setModel] = useState('puddle');
  const [isOpen, setOpen] = useState(false);
  const address = models.get(model) ?? '';
  return (
    <Chapter id="models" title="Models">
      <Specimen label="What stands in the room" wide>
        <SegmentedControl
          title="Model"
          value={model}
          onChange={setModel}
          options={[...models.keys()].map((name) => ({ value: name, label: name }))}
        />
        <Button size="sm" onClick={() => setOpen(true)}>
          Another over it
        </Button>
        <ModelView address={address} />
        <Modal open={isOpen} onClose={() => setOpen(false)} title="Only the last one moves">
          <ModelView address={address} />
        </Modal>
      </Specimen>
      <RoomSpecimen />
    </Chapter>
  );
}
