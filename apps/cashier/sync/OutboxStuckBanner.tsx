import { useEffect, useState } from 'react';
import { onlineSinceMs, useOnlineStatus } from '../api/online/onlineStatus';
import { listOwnEntries } from '../api/outbox/counts';
import type { OutboxEntry } from '../api/outbox/entry';
import { subscribe } from '../api/outbox/lists';
import { useT } from '../i18n/I18nProvider';
import { GoldNoticeBanner } from './GoldNoticeBanner';
import { STUCK_HOURS, stuckBannerCount } from './stuck';
import { useMinuteClock } from './useMinuteClock';

/** Tells of money that doesn't get through although the server can be reached. */
export function OutboxStuckBanner(props: { hidden?: boolean; onOpen: () => void; inset?: string }) {
  const t = useT();
  useOnlineStatus();
  const [entries, setEntries] = useState<readonly OutboxEntry[]>([]);
  useEffect(() => {
    let isGone = false;
    const look = () =>
      void listOwnEntries().then(
        (present) => !isGone && setEntries(present),
        () => undefined,
      );
    look();
    const end = subscribe(look);
    return () => {
      isGone = true;
      end();
    };
  }, []);
  const nowMs = useMinuteClock(entries.length > 0);
  const n = stuckBannerCount({ entries, nowMs, onlineSinceMs: onlineSinceMs() });
  if (n === 0 || props.hidden) return null;
  return (
    <GoldNoticeBanner
      label={t(n === 1 ? 'outboxStuck.titleOne' : 'outboxStuck.title', { n, hours: STUCK_HOURS })}
      body={t('outboxStuck.body')}
      onPress={props.onOpen}
      inset={props.inset}
    />
  );
}
