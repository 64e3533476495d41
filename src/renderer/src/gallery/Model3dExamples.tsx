import { useEffect, useRef, useState } from 'react';
import { prefersReducedMotion } from '../cards/prefersReducedMotion.ts';
import { Button } from '../ui/Button.tsx';
import { Modal } from '../ui/Modal.tsx';
import { SegmentedControl } from '../ui/SegmentedControl.tsx';
import { RoomExample } from './RoomExample.tsx';
import { GallerySection, Example } from './Example.tsx';

const fileUrls = import.meta.glob<string>('../../public/room3d/*.glb', {
  eager: true,
  query: '?url',
  import: 'default',
});
const modelUrls = new Map(
  Object.entries(fileUrls).map(([path, url]) => [path.replace(/^.*\/|\.glb$/g, ''), url]),
);

const ModelView = ({ modelUrl: url }: { modelUrl: string }) => {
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

export function Model3dExamples() {
  const [selectedName, setSelectedName] = useState('puddle');
  const [isOpen, setOpen] = useState(false);
  const url = modelUrls.get(selectedName) ?? '';
  return (
    <GallerySection id="models" title="Models">
      <Example label="What stands in the room" wide>
        <SegmentedControl
          title="Model"
          value={selectedName}
          onChange={setSelectedName}
          options={[...modelUrls.keys()].map((name) => ({ value: name, label: name }))}
        />
        <Button size="sm" onClick={() => setOpen(true)}>
          Another over it
        </Button>
        <ModelView modelUrl={url} />
        <Modal open={isOpen} onClose={() => setOpen(false)} title="Only the last one moves">
          <ModelView modelUrl={url} />
        </Modal>
      </Example>
      <RoomExample />
    </GallerySection>
  );
}
