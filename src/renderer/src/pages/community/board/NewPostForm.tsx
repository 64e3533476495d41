import type { IdeaBoard } from '../../../data/community/board.ts';
import { useDraft } from '../../../data/community/drafts.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { FieldLabel } from '../../../ui/FieldLabel.tsx';
import { TextArea } from '../../../ui/TextArea.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { SendForm } from '../SendForm.tsx';
import { TextLengthHint } from '../SharedComponents.tsx';

const MIN_TITLE_LENGTH = 4;
const MAX_LENGTHS = { title: 100, body: 2_000 };

export function NewPostForm({ board, onClose }: { board: IdeaBoard; onClose: () => void }) {
  const t = useTranslator();
  const [title, setTitle] = useDraft('post/title');
  const [body, setBody] = useDraft('post/body');

  const createPost = async () => {
    const failure = await board.create(title, body);
    if (!failure) {
      setTitle('');
      setBody('');
    }
    return failure;
  };

  return (
    <SendForm
      isComplete={title.trim().length >= MIN_TITLE_LENGTH && body.trim() !== ''}
      sendLabel={t('community.board.form.post')}
      cancelLabel={t('community.board.form.cancel')}
      onSend={createPost}
      onCancel={onClose}
    >
      <FieldLabel
        htmlFor="post-title"
        label={t('community.board.form.title')}
        hint={<TextLengthHint text={title} maxLength={MAX_LENGTHS.title} />}
      >
        <TextInput
          id="post-title"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the streamer has just asked for this form
          autoFocus
          value={title}
          maxLength={MAX_LENGTHS.title}
          placeholder={t('community.board.form.titlePlaceholder')}
          onChange={({ target }) => setTitle(target.value)}
        />
      </FieldLabel>
      <FieldLabel
        htmlFor="post-body"
        label={t('community.board.form.body')}
        hint={<TextLengthHint text={body} maxLength={MAX_LENGTHS.body} />}
      >
        <TextArea
          id="post-body"
          rows={4}
          value={body}
          maxLength={MAX_LENGTHS.body}
          placeholder={t('community.board.form.bodyPlaceholder')}
          onChange={({ target }) => setBody(target.value)}
        />
      </FieldLabel>
    </SendForm>
  );
}
