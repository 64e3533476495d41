import type { WidgetAction } from '../../../../../shared/widgets/boardCards.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Select } from '../../../ui/Select.tsx';
import { useEditedWidget } from './editedWidget.ts';
import { getTeamLabel } from './getTeamLabel.ts';

interface ActionSelectProps {
  /** The id of the chosen action. "" for none. */
  value: string;
  onChange: (action: WidgetAction | undefined) => void;
  label: string;
  /** The label of the option that chooses no action. */
  noneLabel: string;
  size?: 'sm' | 'md';
  disabled?: boolean;
  className?: string;
}

/** A select with the actions of the widget's game. */
export function ActionSelect({ value, onChange, noneLabel, ...selectProps }: ActionSelectProps) {
  const t = useTranslator();
  const { actions } = useEditedWidget();
  const isListed = value === '' || actions.some(({ id }) => id === value);
  return (
    <Select
      value={value}
      onChange={(id) => id !== value && onChange(actions.find((action) => action.id === id))}
      options={[
        { value: '', label: noneLabel },
        ...actions.map(({ id, label, side }) => ({
          value: id,
          label,
          ...(side !== undefined && { hint: getTeamLabel(t, side) }),
        })),
        ...(isListed ? [] : [{ value, label: t('studio.fire.missingAction', { id: value }) }]),
      ]}
      {...selectProps}
    />
  );
}
