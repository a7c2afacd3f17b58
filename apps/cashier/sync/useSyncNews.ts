/*
 * Brings three kinds of news to the inbox: old quarantine entries that were purged, late news, and
 * records that can't be read. The purge runs at mount and then on a timer, while the other two
 * follow their stores. Each has its own effect, so one doesn't wait for another.
 */
import { useEffect, useEffectEvent } from 'react';
import { purgeOldQuarantineEntries } from '../api/outbox/queue/purge';
import { unreadableRecords } from '../api/storage/unreadable';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import { pushNotification } from '../shell/notices/notifications';
import { kindLabel } from './entryTexts';
import { lateNews } from './lateNews';

/**
 * Six hours.
 */
const PURGE_EVERY_MS = 21_600_000;

/** Puts into the inbox what became of unsent work without anybody's doing. */
export function useSyncNews(): void {
  const t = useT();
  const toast = useToast();

  // As an effect event it sees the current t, though the timer is started only once. With t as a
  // dependency, a change of language would restart the timer and purge again.
  const purge = useEffectEvent(async () => {
    const { removed, removedKinds } = await purgeOldQuarantineEntries();
    if (removed === 0) return;
    // Kinds that share a label are named once, while n still counts every removed entry.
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

  const late = useStore(lateNews);
  useEffect(() => {
    if (late.length === 0) return;
    for (const { id, say } of late) {
      const text = { title: t('toast.lateNewsTitle'), body: say(t) };
      toast.show(text.body, { tone: 'warn', ms: 15_000, wrap: true, kind: 'mustAct' });
      pushNotification({ id, kind: 'sync', ...text, createdAt: Date.now() });
    }
    // Emptied once told, or a new t or toast would tell the same news again. This set runs the
    // effect once more, which then stops at the length check.
    lateNews.set([]);
  }, [late, t, toast]);

  const unreadable = useStore(unreadableRecords);
  useEffect(() => {
    if (unreadable === 0) return;
    const text = { title: t('sync.unreadable.titleTpl', { n: unreadable }), body: t('sync.unreadable.body') };
    // The id is fixed, unlike that of the purge notice, so a changed count goes by the same id.
    pushNotification(
      { id: 'unreadable-writes', kind: 'sync', ...text, createdAt: Date.now() },
      { fresh: false },
    );
  }, [unreadable, t]);
}
