import { useRef, useState } from 'react';
import { newClientEventId } from '../../api/write/clientEventId';
import { mayBeDone } from '../../api/write/refusal';

/**
 * For a form that makes one record, however often it is sent. After a lost answer the next try is answered with the
 * record as the first one made it, so that what was typed since follows as a change.
 */
export function useNewRecord<Content extends object, Made>(
  make: (content: Content & { client_event_id: string }) => Promise<Made>,
  change: (made: Made, content: Content) => Promise<unknown>,
): (content: Content) => Promise<void> {
  const [client_event_id] = useState(newClientEventId);
  const mayExist = useRef(false);
  return async (content) => {
    try {
      const made = await make({ ...content, client_event_id });
      if (mayExist.current) await change(made, content);
    } catch (failure) {
      mayExist.current ||= mayBeDone(failure);
      throw failure;
    }
  };
}
