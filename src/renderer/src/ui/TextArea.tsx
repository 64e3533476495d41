import type { TextareaHTMLAttributes } from 'react';
import { classes } from './classes.ts';

export function TextArea({ className, ...rest }: TextareaHTMLAttributes<HTMLTextAreaElement>) {
  return (
    <textarea
      className={classes('field-look resize-none px-3 py-2.5 text-xs leading-relaxed', className)}
      {...rest}
    />
  );
}
