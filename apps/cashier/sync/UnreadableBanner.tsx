import { unreadableRecords } from '../api/storage/unreadable';
import { useT } from '../i18n/I18nProvider';
import { useStore } from '../platform/createStore';
import { NoticeCard } from './NoticeCard';

/** Stored records that this start could not read may have been sales. */
export function UnreadableBanner() {
  const t = useT();
  const n = useStore(unreadableRecords);
  if (n === 0) return null;
  return (
    <NoticeCard tone="gold" title={t('sync.unreadable.titleTpl', { n })} body={t('sync.unreadable.body')} />
  );
}
