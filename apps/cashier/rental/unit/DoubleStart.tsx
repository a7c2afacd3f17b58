import { postRentalResolve } from '../../api/rental/rentalCorrections';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { outletClockAt } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { Note } from '../../kit/settings/Note';
import { sessionNow } from '../board/sessionAlarm';
import { sessionGuest } from '../session/guest';
import { isLive } from '../session/reading';
import { rentalNow } from '../session/rentalStore';
import { timeTotal } from '../session/timeLines';
import { useRentalView } from '../session/useRentalBoard';
import { ChoiceRow } from './ChoiceRow';
import type { UnitPageProps } from './pages/unitContext';
import { useCorrection } from './useCorrection';

/** Two tills without a connection have started on one unit: which of the starts counts? */
export function DoubleStart({ outletId, tableId, code, session }: UnitPageProps) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { error, isBusy, run } = useCorrection(outletId);
  const started = useRentalView(outletId).byTable.get(tableId)?.filter(isLive) ?? [];
  return (
    <>
      <Note tone="gold">{t('rental.do.double.sub')}</Note>
      {started.map((each) => {
        const time = outletClockAt(each.record.startedAt * 1000, each.record.snapshot.utcOffsetMin, locale);
        // Both can have begun in the same minute: then the bill tells them apart.
        const bill = each.order_number && t('rental.start.onBillTpl', { number: each.order_number });
        const title = t('rental.do.double.pickTpl', { time });
        const sub = [sessionGuest(each)?.name, bill].filter(Boolean).join(' · ');
        return (
          <ChoiceRow
            key={each.id}
            testID={`keep-${time}`}
            title={title}
            sub={sub}
            accessibilityLabel={[title, sub].filter(Boolean).join(', ')}
            value={fmtNum(timeTotal(each, sessionNow(each, rentalNow(outletId))))}
            disabled={isBusy || each.localOnly}
            onPress={() =>
              void run(
                'rental.session.resolve',
                `${code} · ${title}`,
                (client_event_id, request) =>
                  postRentalResolve(session.id, { client_event_id, keep_session_id: each.id }, request),
                t('rental.do.double.toastTpl', { code, time }),
              )
            }
          />
        );
      })}
      {error !== '' && <Note tone="danger">{error}</Note>}
    </>
  );
}
