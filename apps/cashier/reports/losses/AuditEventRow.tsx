/*
 * Draws one audit event as a pressable row: the time, a title with details, a line on who did it,
 * and the amount where there is one. The wording is gathered as lists of parts in which whatever
 * doesn't apply is falsy; filtering and joining turn them into text, so an absent part leaves no
 * stray comma. The row keeps no state of its own: the list says whether it is open, and a press
 * hands the whole event back through onOpen.
 */
import type { AuditEvent } from '@meradin/wire/reports/auditLog';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { fmtColumn } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { labelOfEvent } from '../../transactions/detail/AuditEvents';
import { PaperRow } from '../frame/PaperRow';
import { useShownClock } from '../sales/shownOutlet';
import { reasonOf, sentKindOf, syncGapMinutes } from './auditTexts';
import { changeTexts } from './settingTexts';

/** By when it came; when it happened stands there only if that was earlier. */
export const AuditEventRow = memo(
  (props: {
    event: AuditEvent;
    showsOutlet: boolean;
    isOpen: boolean;
    /**
     * First and last are meant within a day, as AuditLogPane starts a new group under each date.
     */
    isFirst: boolean;
    isLast: boolean;
    /**
     * memo compares props shallowly, so this has to stay the same function between renders.
     * AuditLogPane passes its state setter, which does; an inline arrow would redraw the rows each
     * time.
     */
    onOpen: (event: AuditEvent) => void;
  }) => {
    const t = useT();
    const theme = useThemeOnly();
    const locale = useLocale();
    const { event } = props;
    const { utcOffsetMin } = useShownClock();
    const { labelOf } = usePaymentMethods();
    const about = [
      event.times && t('reports.audit.timesTpl', { n: event.times }),
      event.payload.member,
      // Of a setting, the change says it.
      !event.changes && event.payload.name,
      sentKindOf(event, t),
      reasonOf(event, t),
      ...changeTexts(event.changes, t, labelOf),
    ]
      .filter(Boolean)
      .join(', ');
    // An answer that was kept earlier doesn't say it.
    const offset = event.utc_offset_min ?? utcOffsetMin;
    const timeOf = (at: string) => fmtWall(Date.parse(at), offset, locale);
    const { actor_name, sender_name, manager_override_name: name } = event;
    // Without an actor the system is named, unless a sender is known, who then stands there
    // instead. A sender equal to the actor is left out, so the same name isn't read twice.
    const who = [
      actor_name ?? (sender_name ? null : t('reports.audit.actorSystem')),
      sender_name && sender_name !== actor_name && t('txdetail.audit.sentByTpl', { name: sender_name }),
      name && t('reports.audit.approvedTpl', { name }),
      props.showsOutlet && event.outlet_name,
    ];
    // The gap is rounded to minutes and counts from 6: 10:00:00 to 10:05:29 adds no note, 10:05:30
    // does. Rows with times set skip it.
    const notes = [
      !event.times &&
        syncGapMinutes(event) > 0 &&
        t('reports.audit.happenedTpl', { time: timeOf(event.client_created_at) }),
      event.is_unproven && t('reports.audit.unproven'),
    ].filter(Boolean);
    // An amount of 0 is still shown; only undefined leaves it out.
    return (
      <PaperRow isFirst={props.isFirst} isLast={props.isLast}>
        <Press
          onPress={() => props.onOpen(event)}
          selected={props.isOpen}
          style={[styles.row, { borderColor: props.isOpen ? theme.text : 'transparent' }]}
        >
          <SubText style={styles.time}>{timeOf(event.server_received_at)}</SubText>
          <View style={styles.texts}>
            <Text numberOfLines={2} style={styles.title}>
              {labelOfEvent(event.event_type, t)}
              <SubText style={styles.reason}>{`  ${about}`}</SubText>
            </Text>
            <SubText numberOfLines={2} style={styles.who}>
              {who.filter(Boolean).join(', ')}
              {notes.length > 0 && (
                <Text style={[styles.note, { color: theme.tonesGold.fg }]}>{`, ${notes.join(', ')}`}</Text>
              )}
            </SubText>
          </View>
          {event.amount_minor !== undefined && (
            <Text style={styles.amount}>{fmtColumn(event.amount_minor)}</Text>
          )}
        </Press>
      </PaperRow>
    );
  },
);

/**
 * The border is 2 wide whether open or not and only changes its colour, so opening a row doesn't
 * shift its content.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: 60,
    margin: 3,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderWidth: 2,
    borderRadius: 15,
  },
  time: { fontSize: 14, lineHeight: 20, fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  reason: { fontSize: 13, lineHeight: 20, fontWeight: '500' },
  who: { fontSize: 13, lineHeight: 18 },
  note: { fontWeight: '700' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
