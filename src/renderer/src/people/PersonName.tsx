import { type Cosmetics, nameColourOf } from '../data/account/cosmetics.ts';

/** A name in the colour that its owner wears. It never turns the words around it, whatever it is written in. */
export const PersonName = ({ name, cosmetics }: { name: string; cosmetics?: Cosmetics | undefined }) => (
  <bdi className="font-semibold wrap-anywhere text-white" style={{ color: nameColourOf(cosmetics) }}>
    {name}
  </bdi>
);
