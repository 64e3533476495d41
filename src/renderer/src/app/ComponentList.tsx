import type { ComponentType } from 'react';

/** Renders one of the lists in `layoutComponents.ts`, such as `BANNERS`, in its order. */
export const ComponentList = ({ components }: { components: Readonly<Record<string, ComponentType>> }) =>
  Object.entries(components).map(([name, Component]) => <Component key={name} />);
