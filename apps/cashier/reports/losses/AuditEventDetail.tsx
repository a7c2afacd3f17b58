/*
 * Shows one audit event as a headline, lines of facts and notes below them. The facts are all
 * listed first, also those that the event lacks, and the empty ones are dropped just before
 * ReportSum gets them. An event with times set tells that count and a day where others tell their
 * kind and moment, and it gets no note about late syncing.
 */
import type { AuditEvent } from '@meradin/wire/reports/auditLog';
import { View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { outletDayTime } from '../../kit/format/days';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { labelOfEvent } from '../../transactions/detail/AuditEvents';
import { ReportSum, type SumLine, SumNote } from '../frame/ReportSum';
import { useShownClock } from '../sales/shownOutlet';
import { auditDetailPairs, reasonOf, sentKindOf, syncGapMinutes } from './auditTexts';
import { changeTexts } from './settingTexts';

/** All that is known of one event. */
export function AuditEventDetail({ event }: { event: AuditEvent }) {
  const t = useT();
  const locale = useLocale();
  const { labelOf } = usePaymentMethods();
  const { utcOffsetMin } = useShownClock();
  // An offset of 0 is a real one and is kept; only a missing one falls back to the clock of the
  // shown outlet.
  const offset = event.utc_offset_min ?? utcOffsetMin;
  const when = (at: string) => outletDayTime(at, offset, locale);
  // Listed in the order shown. An empty string counts as missing too, so when there are no change
  // texts to join, that line goes.
  const lines: [label: string, value: string | null | undefined][] = [
    [
      t('reports.audit.kind'),
      event.times ? t('reports.audit.timesTpl', { n: event.times }) : sentKindOf(event, t),
    ],
    [
      t('reports.audit.when'),
      event.times ? dayLabel(event.received_on, locale) : when(event.client_created_at),
    ],
    [t('reports.audit.who'), event.actor_name ?? (event.sender_name ? null : t('reports.audit.actorSystem'))],
    [t('reports.audit.approved'), event.manager_override_name],
    [t('reports.audit.sentBy'), event.sender_name],
    [t('reports.cs.col.outlet'), event.outlet_name],
    [t('reports.audit.bill'), event.order?.order_number],
    [t('reports.audit.reason'), reasonOf(event, t)],
    [t('reports.audit.changed'), changeTexts(event.changes, t, labelOf).join('\n')],
    ...auditDetailPairs(event, t, labelOf, locale),
  ];
  // Heads the amount if there is one, also an amount of 0. Without one it takes the place of the
  // value, and the time of receipt goes above it.
  const label = labelOfEvent(event.event_type, t);
  return (
    <View>
      <ReportSum
        label={event.amount_minor === undefined ? when(event.server_received_at) : label}
        value={event.amount_minor ?? label}
        lines={lines.flatMap(([name, value]): SumLine[] => (value ? [{ label: name, value }] : []))}
      >
        {!event.times && syncGapMinutes(event) > 0 && (
          <SumNote
            title={t('reports.audit.syncGapTpl', {
              created: when(event.client_created_at),
              received: when(event.server_received_at),
            })}
            text={t('reports.audit.syncGapHint')}
          />
        )}
        {event.is_unproven && (
          <SumNote title={t('reports.audit.unproven')} text={t('reports.audit.unprovenHint')} />
        )}
      </ReportSum>
    </View>
  );
}
