import { defineWidget } from './widget.ts';

export const textLabel = defineWidget({
  kind: 'text_label',
  width: 640,
  height: 140,
  accent: '#7abbff',
  library: { order: 34, group: 'text', name: 'Text', desc: 'Free text — title, handle, call-to-action.' },
  settings: {
    text: { type: 'text', def: '', okey: 'text_label.text' },
    size: { type: 'number', def: 64, min: 10, max: 300 },
    color: { type: 'color', def: '#ffffff' },
    style: { type: 'choice', def: 'plain', options: ['plain', 'fun'], hidden: true },
    align: { type: 'choice', def: 'center', options: ['center', 'left', 'right'], hidden: true },
    /** Shows a panel behind the text. */
    plate: { type: 'switch', def: false, hidden: true },
    /** "0" removes the dark outline of the letters. */
    outline: { type: 'text', def: '1', hidden: true },
  },
});
