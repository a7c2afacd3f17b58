import { useEffect, useEffectEvent } from 'react';
import { purgeOldQuarantineEntries } from '../api/outbox/queue/purge';
import { unreadableRecords } from '../api/storage/unreadable';
import { useT } from '../i18n/I18nProvider';
import { useStore } from '../platform/createStore';
import { pushNotification } from '../shell/notices/notifications';
import { kindLabel } from './entryTexts';

const PURGE_EVERY_MS = 21_600_000;

/** Puts into the inbox what became of unsent work without anybody's doing. */
export function useSyncNews(): void {
  const t = useT();

  const purge = useEffectEvent(async () => {
    const { removed, removedKinds } = await purgeOldQuarantineEntries();
    if (removed === 0) return;
    const kinds = new Set(removedKinds.map((kind) => kindLabel({ kind }, t)));
    const createdAt = Date.now();
    pushNotification({
      id: `quarantine-purged-${createdAt}`,
      kind: 'sync',
      title: t('notif.quarantinePurgedTitle'),
      body: t('notif.quarantinePurgedBodyTpl', { n: removed, kinds: [...kinds].join(', ') }),
      createdAt,
    });
  });
  useEffect(() => {
    const run = () => void purge().catch((error) => console.warn('sync: old entries stayed', error));
    run();
    const timer = setInterval(run, PURGE_EVERY_MS);
    return () => clearInterval(timer);
  }, []);

  const unreadable = useStore(unreadableRecords);
  useEffect(() => {
    if (unreadable === 0) return;
    const text = { title: t('sync.unreadable.titleTpl', { n: unreadable }), body: t('sync.unreadable.body') };
    pushNotification(
      { id: 'unreadable-writes', kind: 'sync', ...text, createdAt: Date.now() },
      { fresh: false },
    );
  }, [unreadable, t]);
}
