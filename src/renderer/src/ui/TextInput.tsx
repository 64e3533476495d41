import type { InputHTMLAttributes } from 'react';
import { classes } from './classes.ts';

export function TextInput({ className, ...rest }: InputHTMLAttributes<HTMLInputElement>) {
  return <input type="text" className={classes('field-look px-3 py-2 text-xs', className)} {...rest} />;
}
