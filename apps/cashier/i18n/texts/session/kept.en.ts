/*
 * English notices for messages that stay in the server's inbox.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kept.id';

/**
 * kept.server speaks of a link, kept.sample just of a message.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kept.sample': 'This is a sample business: the message is only in the server’s message inbox.',
  'kept.server': 'This server sends no messages yet. The link is in its message inbox.',
};
