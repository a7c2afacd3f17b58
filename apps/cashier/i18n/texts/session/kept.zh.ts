/*
 * Chinese notices that a message is waiting in the server's inbox.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kept.id';

export const texts: SameKeys<typeof indonesian> = {
  'kept.sample': '这是示例商家：消息只在服务器的消息箱里。',
  'kept.server': '此服务器还不能发送消息，链接在服务器的消息箱里。',
};
