import { Fragment, type ReactNode, useMemo } from 'react';
import { chatSegments } from '../../../data/community/chatSegments.ts';
import type { ChatMessage } from '../../../data/community/chatProtocol.ts';
import { openInBrowser } from '../../../data/account/webService.ts';
import { classes } from '../../../ui/classes.ts';

interface MessageBodyProps {
  message: Pick<ChatMessage, 'body' | 'admin' | 'local'>;
  /** Names that are highlighted when the text mentions them. */
  names: readonly string[];
  myName: string | null;
  /** The tab index of the links in the text. */
  tabIndex: number;
  /** Shown after the text. */
  children?: ReactNode;
}

/**
 * A message with more lines than this gets its own scroll bar. Otherwise it would push the other messages out
 * of the window. The launcher sends at most seven lines, but other clients may send more.
 */
const MAX_VISIBLE_LINES = 24;

/** The text of a message, with its mentions and links. Links open in the browser. */
export function MessageBody({ message, names, myName, tabIndex, children }: MessageBodyProps) {
  const { body, admin, local } = message;
  const segments = useMemo(
    () => chatSegments(body, { names, me: myName, trustLinks: admin }),
    [body, names, myName, admin],
  );
  return (
    <div
      dir="auto"
      data-text
      className={classes(
        'font-chat text-sm leading-[1.45] wrap-anywhere whitespace-pre-wrap',
        body.split('\n').length > MAX_VISIBLE_LINES ? 'max-h-100 overflow-y-auto' : 'clip-accents',
        local?.state === 'pending' ? 'text-gray-500' : local ? 'text-gray-400' : 'text-gray-100',
      )}
    >
      {segments.map(({ kind, text, me: isMe, href }, index) =>
        kind === 'link' ? (
          <a
            key={index}
            href={href}
            title={href}
            tabIndex={tabIndex}
            onClick={(event) => {
              event.preventDefault();
              if (href) openInBrowser(href);
            }}
            className="focus-ring rounded-sm text-[#7dd3fc] hover:underline"
          >
            {text}
          </a>
        ) : kind === 'mention' ? (
          <bdi
            key={index}
            className={classes(
              'rounded-sm px-0.5 font-semibold',
              isMe ? 'bg-pending/25 text-[#fde68a]' : 'bg-white/8 text-white',
            )}
          >
            {text}
          </bdi>
        ) : (
          <Fragment key={index}>{text}</Fragment>
        ),
      )}
      {children}
    </div>
  );
}
