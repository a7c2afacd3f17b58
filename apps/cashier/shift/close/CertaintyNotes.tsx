import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NoteRow } from '../NoteRow';
import { UnassignedNote } from '../staff/UnassignedNote';
import { ParkedNote } from './bills/ParkedNote';
import { SeatedNote } from './bills/SeatedNote';
import { endCloseShift } from './isClosingShift';
import type { CloseShiftFlow } from './useCloseShift';

/** What this till can't know, or only it knows. */
export function CertaintyNotes({ flow }: { flow: CloseShiftFlow }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { queued, isLoading, isLive, asOf, report } = flow.running;
  return (
    <>
      <ParkedNote outletId={flow.shift.outlet_id} />
      <SeatedNote outletId={flow.shift.outlet_id} />
      <UnassignedNote work={report?.staff_summary?.unassigned} onLeave={endCloseShift} />
      {flow.bills.source === 'unknown' && (
        <NoteRow tone={theme.tonesGold} icon={I.Receipt} text={t('closeShift.openTabsUnknown')} />
      )}
      {report && !isLoading && !isLive && (
        <NoteRow
          tone={theme.tonesGold}
          icon={I.CloudOff}
          text={t('closeShift.savedCopyTpl', { time: clockAt(asOf, locale) })}
        />
      )}
      {queued.length > 0 && !isLoading && (
        <NoteRow
          tone={theme.tonesSteel}
          icon={I.Cloud}
          text={t('closeShift.outboxPendingTpl', { count: queued.length })}
        />
      )}
    </>
  );
}
