/*
 * Switches between adding and cutting time and holds what both tabs share: the typed minutes in
 * the page draft, and one busy flag and error from the correction hook. Only the cutting tab is
 * handed `run`; the adding tab just gets the busy flag.
 */
import { useT } from '../../../i18n/I18nProvider';
import { SegmentedTabs } from '../../../kit/controls/SegmentedTabs';
import { PageFrame } from '../PageFrame';
import { usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import { LessTime } from './LessTime';
import { MoreTime } from './MoreTime';
import type { TypedMinutes } from './OtherMinutes';
import type { UnitPageProps } from './unitContext';

interface TimeDraft {
  mode: 'add' | 'cut';
  typed: TypedMinutes['typed'];
}

/** More or less time: one tap, since the guests stand there and wait. */
export function TimePage(props: UnitPageProps) {
  const t = useT();
  // Changing the tab resets `typed` to null, so minutes typed for adding are not carried over to
  // cutting. Tapping the current tab keeps them.
  const [{ mode, typed }, change] = usePageDraft<TimeDraft>({ mode: 'add', typed: null });
  const { error, isBusy, run } = useCorrection(props.outletId);
  const minutes = { typed, onType: (typed: number | null) => change({ typed }) };
  return (
    <PageFrame
      code={props.code}
      tableId={props.tableId}
      title={t('rental.do.time.title')}
      error={error}
      right={
        <SegmentedTabs
          segments={(['add', 'cut'] as const).map((id) => ({ id, label: t(`rental.do.time.${id}`) }))}
          value={mode}
          onChange={(next) => next !== mode && change({ mode: next, typed: null })}
        />
      }
    >
      {mode === 'add' ? (
        <MoreTime {...props} {...minutes} isBusy={isBusy} />
      ) : (
        <LessTime {...props} {...minutes} isBusy={isBusy} correct={run} />
      )}
    </PageFrame>
  );
}
