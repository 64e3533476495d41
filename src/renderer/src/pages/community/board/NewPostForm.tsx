import { type FormEvent, useState } from 'react';
import type { BoardModel } from '../../../data/community/board.ts';
import type { Failure } from '../../../data/community/createSendOnce.ts';
import { useDraft } from '../../../data/community/drafts.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { Card } from '../../../ui/Card.tsx';
import { FieldLabel } from '../../../ui/FieldLabel.tsx';
import { TextArea } from '../../../ui/TextArea.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { FailureLine } from '../PaneParts.tsx';

const LEAST_TITLE = 4;

export function NewPostForm({ board, onClose }: { board: BoardModel; onClose: () => void }) {
  const t = useTranslator();
  const [title, setTitle] = useDraft('post/title');
  const [body, setBody] = useDraft('post/body');
  const [isBusy, setIsBusy] = useState(false);
  const [failure, setFailure] = useState<Failure | null>(null);
  const isReady = !isBusy && title.trim().length >= LEAST_TITLE && body.trim() !== '';

  const post = async (event: FormEvent) => {
    event.preventDefault();
    if (!isReady) return;
    setIsBusy(true);
    setFailure(null);
    const failed = await board.create(title, body);
    setIsBusy(false);
    if (failed) return setFailure(failed);
    setTitle('');
    setBody('');
  };

  return (
    <Card>
      <form onSubmit={(event) => void post(event)} className="flex flex-col gap-4 p-5">
        <FieldLabel htmlFor="post-title" label={t('community.board.form.title')}>
          <TextInput
            id="post-title"
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- the streamer has just asked for this form
            autoFocus
            value={title}
            maxLength={100}
            placeholder={t('community.board.form.titlePlaceholder')}
            onChange={({ target }) => setTitle(target.value)}
          />
        </FieldLabel>
        <FieldLabel htmlFor="post-body" label={t('community.board.form.body')}>
          <TextArea
            id="post-body"
            rows={4}
            value={body}
            maxLength={2000}
            placeholder={t('community.board.form.bodyPlaceholder')}
            onChange={({ target }) => setBody(target.value)}
          />
        </FieldLabel>
        <FailureLine failure={failure} />
        <footer className="flex flex-wrap justify-end gap-2">
          <Button type="button" variant="ghost" onClick={onClose}>
            {t('community.board.form.cancel')}
          </Button>
          <Button variant="primary" icon="send" disabled={!isReady}>
            {t('community.board.form.post')}
          </Button>
        </footer>
      </form>
    </Card>
  );
}
