import { formatIDR } from '@meradin/domain/money/formatIDR';
import { StyleSheet, View } from 'react-native';
import { knownErrorCopy } from '../../api/http/translateApiError';
import type { OrderAuditEvent } from '../../api/transactions/orderAudit';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { formatRelative } from '../../kit/format/formatRelative';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { auditTone } from './auditTone';

type LabelOf = (method: string, name?: string) => string;

/** What happened, who did it and who agreed, and whether that is proven. */
export function AuditEvents({ events, labelOf }: { events: readonly OrderAuditEvent[]; labelOf: LabelOf }) {
  return events.map((event, at) => (
    <AuditRow
      // biome-ignore lint/suspicious/noArrayIndexKey: nothing else tells two equal events apart
      key={`${event.occurred_at} ${at}`}
      event={event}
      last={at === events.length - 1}
      labelOf={labelOf}
    />
  ));
}

function AuditRow(props: { event: OrderAuditEvent; last: boolean; labelOf: LabelOf }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { event } = props;
  const { fg } = auditTone(event.event_type, theme);
  return (
    <View style={styles.event}>
      <View style={styles.rail}>
        <View style={[styles.dot, { backgroundColor: fg }]} />
        {!props.last && <View style={[styles.line, { backgroundColor: theme.surfaceBorder }]} />}
      </View>
      <View style={styles.texts}>
        <Text style={styles.title}>
          <Text style={[styles.label, { color: fg }]}>{labelOfEvent(event.event_type, t)}</Text>
          <MutedText>
            {' · '}
            {formatRelative(event.occurred_at, t, locale)}
          </MutedText>
        </Text>
        {factsOf(event, props.labelOf, t).map((fact) => (
          <SubText key={fact} numberOfLines={3} style={styles.fact}>
            {fact}
          </SubText>
        ))}
        {event.is_unproven && (
          <Text style={[styles.fact, { color: theme.tonesGold.fg }]}>{t('audit.unproven')}</Text>
        )}
      </View>
    </View>
  );
}

/** What happened, in the words that owners read. */
export function labelOfEvent(type: string, t: Translate): string {
  const key = `txdetail.audit.event.${type}`;
  const label = t(key);
  return label === key ? type.replaceAll('_', ' ') : label;
}

function factsOf(event: OrderAuditEvent, labelOf: LabelOf, t: Translate): string[] {
  const { from_method, to_method, amount_minor, actor_name, approver_name, sender_name } = event;
  const about = [
    event.item_name,
    from_method &&
      to_method &&
      `${labelOf(from_method, event.from_name)} → ${labelOf(to_method, event.to_name)}`,
    amount_minor !== undefined && formatIDR(amount_minor),
  ];
  const people = [
    actor_name,
    approver_name && t('txdetail.audit.approvedTpl', { name: approver_name }),
    sender_name && t('txdetail.audit.sentByTpl', { name: sender_name }),
  ];
  return [about, [summaryText(event.payload_summary, t)], people]
    .map((parts) => parts.filter(Boolean).join(' · '))
    .filter(Boolean);
}

/** Mostly a person's own words; some events bring the code of what was wrong. */
export const summaryText = (summary: string, t: Translate): string | null =>
  /^[a-z0-9]+(_[a-z0-9]+)+$/.test(summary) ? knownErrorCopy(summary, t) : summary;

const styles = StyleSheet.create({
  event: { flexDirection: 'row', gap: 12 },
  rail: { width: 10, alignItems: 'center', paddingTop: 7 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  line: { flex: 1, width: 1.5, marginTop: 4, marginBottom: -4 },
  texts: { flex: 1, minWidth: 0, paddingBottom: 12 },
  title: { fontSize: 14, lineHeight: 21, fontWeight: '500' },
  label: { fontWeight: '700' },
  fact: { fontSize: 14, lineHeight: 19, fontWeight: '500' },
});
