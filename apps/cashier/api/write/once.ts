import { newClientEventId } from './clientEventId';
import { isRefusal } from './refusal';

/**
 * For buttons about a record, with nothing typed: pressed again after a lost answer, an `act` goes out by the same id,
 * and the server does it once. Of several choices only the last can be repeated: another one may have undone the first.
 */
export function createOnce() {
  const open = new Map<string, { id: string; choice: string }>();
  return async <T>(act: string, send: (client_event_id: string) => Promise<T>, choice = ''): Promise<T> => {
    const before = open.get(act);
    const press = before?.choice === choice ? before : { id: newClientEventId(), choice };
    open.set(act, press);
    try {
      const answer = await send(press.id);
      open.delete(act);
      return answer;
    } catch (failure) {
      // What didn't go out this time may have gone out before.
      if (isRefusal(failure)) open.delete(act);
      throw failure;
    }
  };
}
