/*
 * Counts the own entries that are stuck and shows a gold notice that leads on when pressed. The
 * count depends on the entries, the current minute and the time since when the server has been
 * reachable.
 */
import { onlineSinceMs, useOnlineStatus } from '../api/online/onlineStatus';
import { listOwnEntries } from '../api/outbox/queue/counts';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { useOutboxValue } from '../api/outbox/useOutboxValue';
import { useT } from '../i18n/I18nProvider';
import { GoldNotice } from '../kit/notice/GoldNotice';
import { STUCK_HOURS, stuckBannerCount } from './stuck';
import { useMinuteNow } from './useMinuteNow';

/**
 * One shared array, so the fallback keeps its identity between renders.
 */
const none: readonly OutboxEntry[] = [];

/** Tells of money that doesn't get through although the server can be reached. */
export function OutboxStuckBanner(props: { hidden?: boolean; onOpen: () => void; inset?: string }) {
  const t = useT();
  // Called for its subscription alone: onlineSinceMs() below is a plain read and wouldn't cause a
  // render when the connection changes.
  useOnlineStatus();
  const entries = useOutboxValue<readonly OutboxEntry[]>(listOwnEntries, none);
  // The clock needs to tick just while there are entries that can grow old.
  const nowMs = useMinuteNow(entries.length > 0);
  const n = stuckBannerCount({ entries, nowMs, onlineSinceMs: onlineSinceMs() });
  if (n === 0 || props.hidden) return null;
  return (
    <GoldNotice
      label={t('outboxStuck.title', { n, hours: STUCK_HOURS })}
      body={t('outboxStuck.body')}
      onPress={props.onOpen}
      inset={props.inset}
    />
  );
}
