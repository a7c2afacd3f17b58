import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { setSellMode, useHasQueue, useSellMode } from '../../service/queue/queueMode';
import { useWaitingCount } from '../../service/queue/useWaiting';
import { useCan } from '../../session/permissions/useCan';

/** Services, or the people who wait for them. Nothing where nobody gives numbers. */
export function QueueTabs({ fullWidth }: { fullWidth?: boolean }) {
  const t = useT();
  const mayServe = useCan('antrian.manage');
  const hasQueue = useHasQueue() && mayServe;
  const mode = useSellMode();
  const count = useWaitingCount(hasQueue);
  if (!hasQueue) return null;
  return (
    <SegmentedTabs
      fullWidth={fullWidth}
      segments={[
        { id: 'sell', label: t('queue.sell') },
        { id: 'queue', label: t('queue.queue'), ...(count > 0 && { note: String(count) }) },
      ]}
      value={mode}
      onChange={setSellMode}
    />
  );
}
