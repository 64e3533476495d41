import { useScene } from '../scene/scene.ts';

/** The scene that viewers see over the game, and what can be put into it. */
export function OverlayPage() {
  const { elements } = useScene();
  return (
    <ul className="p-6 text-sm">
      {elements.map(({ id, name }) => (
        <li key={id}>{name}</li>
      ))}
    </ul>
  );
}
