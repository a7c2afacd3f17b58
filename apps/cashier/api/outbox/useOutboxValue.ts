import { useEffect, useState } from 'react';
import { allOf } from '../../platform/allOf';
import { subscribeActiveTenant } from '../storage/activeTenant';
import { subscribeOpenPayments } from '../write/openPayments';
import { subscribe } from './queue/lists';

/** A drain changes the lists with each answer; nobody reads faster. What is pressed goes first in any case. */
const GAP_MS = 400;

/**
 * What `read` makes of the outbox and of uncertain payments, now and after their changes; `first` until it has answered. A failed read keeps
 * what was seen last. `read` is a function of a module: a new one begins anew.
 */
export function useOutboxValue<T>(read: () => Promise<T>, first: T): T {
  const [value, setValue] = useState(first);
  useEffect(() => {
    let isGone = false;
    let pause: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      pause = undefined;
      void read().then(
        (present) => !isGone && setValue(present),
        () => undefined,
      );
    };
    const lookSoon = () => {
      pause ??= setTimeout(look, GAP_MS);
    };
    look();
    const ends = [subscribe, subscribeOpenPayments, subscribeActiveTenant].map((on) => on(lookSoon));
    return () => {
      isGone = true;
      clearTimeout(pause);
      allOf(ends)();
    };
  }, [read]);
  return value;
}
