import { Fragment, type ReactNode } from 'react';

interface TextWithElementsProps {
  /** A text from `t` that still contains placeholders, such as "Press {key} to start". */
  text: string;
  /** The element for each placeholder, by the placeholder's name. */
  elements: Readonly<Record<string, ReactNode>>;
}

/** Shows a text with React elements in place of its placeholders. Each language decides where they stand. */
export const TextWithElements = ({ text, elements }: TextWithElementsProps) =>
  text
    .split(/\{(\w+)\}/)
    .map((piece, index) => (
      <Fragment key={index}>{index % 2 === 1 && piece in elements ? elements[piece] : piece}</Fragment>
    ));
