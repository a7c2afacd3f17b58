import { useT } from '../i18n/I18nProvider';
import { NoticeCard } from './NoticeCard';

/** What the queue can't find out by itself: somebody has to decide whether money changes hands. */
export function UncertainBanner({ places }: { places: readonly string[] }) {
  const t = useT();
  if (places.length === 0) return null;
  const title = t('sync.unsure.titleTpl', { n: places.length });
  return (
    <NoticeCard tone="gold" title={title} body={t('sync.unsure.bodyTpl', { places: places.join(', ') })} />
  );
}
