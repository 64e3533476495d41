import type { ReactNode } from 'react';
import { classes } from '../../ui/classes.ts';

interface DataTableProps {
  /** The first column takes the remaining width. Numbers are aligned to the right. */
  columns: readonly { label: string; isNumber?: boolean }[];
  rows: readonly { key: string; cells: readonly ReactNode[] }[];
}

/**
 * A table that scrolls sideways if the window is too narrow. Scrolling always stops at the start of a column.
 */
export const DataTable = ({ columns, rows }: DataTableProps) => (
  <div className="-mx-2 snap-x snap-proximity overflow-x-auto">
    <table className="w-full border-collapse text-xs whitespace-nowrap">
      <thead>
        <tr className="text-[11px] text-gray-400">
          {columns.map(({ label, isNumber }) => (
            <th
              key={label}
              scope="col"
              className={classes('snap-start px-2 pb-2 font-semibold', isNumber ? 'text-right' : 'text-left')}
            >
              {label}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map(({ key, cells }) => (
          <tr key={key} className="border-t border-white/6 text-gray-200 transition-colors hover:bg-white/3">
            {cells.map((cell, index) => (
              <td
                key={columns[index]?.label}
                className={classes(
                  'px-2 py-2.5',
                  columns[index]?.isNumber ? 'text-right tabular-nums' : 'max-w-85 text-left',
                )}
              >
                {cell}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  </div>
);
