import { useEffect, useRef, useState } from 'react';
import { prefersReducedMotion } from '../cards/prefersReducedMotion.ts';
import { Button } from '../ui/Button.tsx';
import { Modal } from '../ui/Modal.tsx';
import { SegmentedControl } from '../ui/SegmentedControl.tsx';
import { RoomSpecimen } from './RoomSpecimen.tsx';
import { Chapter, Specimen } from './Specimen.tsx';

const fileUrls = import.meta.glob<string>('../../public/room3d/*.glb', {
  eager: true,
  query: '?url',
  import: 'default',
});
const modelUrls = new Map(
  Object.entries(fileUrls).map(([path, url]) => [path.replace(/^.*\/|\.glb$/g, ''), url]),
);

const ModelView = ({ address: url }: { address: string }) => {
  const container = useRef<HTMLDivElement>(null);
  useEffect(() => {
    let isUnmounted = false;
    let removeModel: (() => void) | undefined;
    void import('./showModel3d.ts').then(({ showModel }) => {
      if (!isUnmounted && container.current)
        removeModel = showModel(container.current, url, prefersReducedMotion());
    });
    return () => {
      isUnmounted = true;
      removeModel?.();
    };
  }, [url]);
  return <div ref={container} data-model className="h-80 w-full overflow-hidden rounded-xl" />;
};

export function ModelChapter() {
  const [selectedName, setSelectedName] = useState('puddle');
  const [isOpen, setOpen] = useState(false);
  const url = modelUrls.get(selectedName) ?? '';
  return (
    <Chapter id="models" title="Models">
      <Specimen label="What stands in the room" wide>
        <SegmentedControl
          title="Model"
          value={selectedName}
          onChange={setSelectedName}
          options={[...modelUrls.keys()].map((name) => ({ value: name, label: name }))}
        />
        <Button size="sm" onClick={() => setOpen(true)}>
          Another over it
        </Button>
        <ModelView address={url} />
        <Modal open={isOpen} onClose={() => setOpen(false)} title="Only the last one moves">
          <ModelView address={url} />
        </Modal>
      </Specimen>
      <RoomSpecimen />
    </Chapter>
  );
}
