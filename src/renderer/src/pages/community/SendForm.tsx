import { type FormEvent, type ReactNode, useState } from 'react';
import type { RequestFailure } from '../../data/community/createSenderPreventingDuplicates.ts';
import { Button } from '../../ui/Button.tsx';
import { Card } from '../../ui/Card.tsx';
import { FailureLine } from './SharedComponents.tsx';

interface SendFormProps {
  children: ReactNode;
  isComplete: boolean;
  sendLabel: string;
  cancelLabel: string;
  /** Returns null on success, otherwise the error. */
  onSend: () => Promise<RequestFailure | null>;
  onCancel: () => void;
}

/** The frame of the forms for new suggestions and tickets, with the buttons and the error message. */
export function SendForm({ children, isComplete, sendLabel, cancelLabel, onSend, onCancel }: SendFormProps) {
  const [isBusy, setIsBusy] = useState(false);
  const [failure, setFailure] = useState<RequestFailure | null>(null);
  const canSend = isComplete && !isBusy;

  const send = async (event: FormEvent) => {
    event.preventDefault();
    if (!canSend) return;
    setIsBusy(true);
    setFailure(null);
    const sendFailure = await onSend();
    setIsBusy(false);
    setFailure(sendFailure);
  };

  return (
    <Card>
      <form onSubmit={(event) => void send(event)} className="flex flex-col gap-4 p-5">
        {children}
        <FailureLine failure={failure} />
        <footer className="flex flex-wrap justify-end gap-2">
          <Button type="button" variant="ghost" onClick={onCancel}>
            {cancelLabel}
          </Button>
          <Button variant="primary" icon="send" disabled={!canSend}>
            {sendLabel}
          </Button>
        </footer>
      </form>
    </Card>
  );
}
