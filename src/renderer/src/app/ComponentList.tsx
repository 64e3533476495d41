import type { ComponentType } from 'react';

/** Renders the components of one slot of `layoutSlots.ts` in their order. */
export const ComponentList = ({ components }: { components: Readonly<Record<string, ComponentType>> }) =>
  Object.entries(components).map(([name, Component]) => <Component key={name} />);
