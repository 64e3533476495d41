import { Fragment, type ReactNode } from 'react';

interface FilledTextProps {
  /** From `t`, which leaves the placeholders that it gets no value for. */
  text: string;
  /** By the placeholder's name. */
  elements: Readonly<Record<string, ReactNode>>;
}

/** A text with elements in the places that its language gives them. */
export const FilledText = ({ text, elements }: FilledTextProps) =>
  text
    .split(/\{(\w+)\}/)
    .map((piece, index) => (
      <Fragment key={index}>{index % 2 === 1 && piece in elements ? elements[piece] : piece}</Fragment>
    ));
