import type { BoardModel } from '../../../data/community/board.ts';
import { useDraft } from '../../../data/community/drafts.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { FieldLabel } from '../../../ui/FieldLabel.tsx';
import { TextArea } from '../../../ui/TextArea.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { EntryForm } from '../EntryForm.tsx';
import { LengthCount } from '../PaneParts.tsx';

const LEAST_TITLE = 4;
const MOST = { title: 100, body: 2_000 };

export function NewPostForm({ board, onClose }: { board: BoardModel; onClose: () => void }) {
  const t = useTranslator();
  const [title, setTitle] = useDraft('post/title');
  const [body, setBody] = useDraft('post/body');

  const post = async () => {
    const failure = await board.create(title, body);
    if (!failure) {
      setTitle('');
      setBody('');
    }
    return failure;
  };

  return (
    <EntryForm
      isComplete={title.trim().length >= LEAST_TITLE && body.trim() !== ''}
      sendLabel={t('community.board.form.post')}
      cancelLabel={t('community.board.form.cancel')}
      onSend={post}
      onCancel={onClose}
    >
      <FieldLabel
        htmlFor="post-title"
        label={t('community.board.form.title')}
        hint={<LengthCount text={title} most={MOST.title} />}
      >
        <TextInput
          id="post-title"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the streamer has just asked for this form
          autoFocus
          value={title}
          maxLength={MOST.title}
          placeholder={t('community.board.form.titlePlaceholder')}
          onChange={({ target }) => setTitle(target.value)}
        />
      </FieldLabel>
      <FieldLabel
        htmlFor="post-body"
        label={t('community.board.form.body')}
        hint={<LengthCount text={body} most={MOST.body} />}
      >
        <TextArea
          id="post-body"
          rows={4}
          value={body}
          maxLength={MOST.body}
          placeholder={t('community.board.form.bodyPlaceholder')}
          onChange={({ target }) => setBody(target.value)}
        />
      </FieldLabel>
    </EntryForm>
  );
}
