import { useRef } from 'react';
import { newClientEventId } from '../../api/write/clientEventId';

/**
 * The id of what is sent: after a lost answer the very same goes out as it was, and the server does it once. It never
 * compares what an id came with, so that anything else needs a new one.
 */
export function useIdOf(): (content: object) => string {
  const sent = useRef({ text: '', id: '' });
  return (content) => {
    const text = JSON.stringify(content);
    if (text !== sent.current.text) sent.current = { text, id: newClientEventId() };
    return sent.current.id;
  };
}
