/*
 * Draws the top of a member's page: name, number, tier, visits, spending, notes, and the buttons
 * to remind and edit. Name, notes and debt come from the member and are there at once; the summary
 * and level arrive with the record, and their parts are left out until then. The reminder is a
 * prepared chat link that the staff open themselves, so nothing is sent from here.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { waMeLink } from '@meradin/domain/contact/waMeLink';
import { formatMemberPhone } from '@meradin/domain/customers/formatMemberPhone';
import type { CustomerRecord, ListedCustomer } from '@meradin/wire/customers/customers';
import { Linking, StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCustomerWords } from '../../i18n/customerWords';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { formatRelative } from '../../kit/format/formatRelative';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { padTextOf } from '../../kit/pad/padValue';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { TierText } from '../tier/TierText';

/** Who it is, how often they come, and how to remind them of what they owe. */
export function MemberHead(props: {
  member: ListedCustomer;
  /**
   * Undefined until the record has been read; visits and spending are then missing, not shown as
   * 0.
   */
  summary: CustomerRecord['summary'] | undefined;
  /** What they have reached by spending. */
  level: CustomerRecord['loyaltyTier'];
  onEdit: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // The outlet may not be known yet; the empty object keeps the destructuring from throwing, and
  // the name becomes an empty string.
  const { name: outletName = '', message_locale } = useTillOutlet() ?? {};
  // The reminder is read by the customer, so it is worded in the outlet's message language, while
  // the rest of the head follows the language of the till.
  const written = useCustomerWords(message_locale);
  const { member, summary, level } = props;
  // This is the total on the member, not the sum of the debts ticked below, so unticking one
  // doesn't change the reminder.
  const { name, phone, open_debt_amount_minor: owed } = member;
  // Someone who owes 0 gets no link, and the button is drawn only if there is one. At 28,000 the
  // text carries the name, the business as printed, and the formatted amount.
  const reminder =
    owed > 0
      ? waMeLink(
          phone,
          written.t('members.remind.textTpl', {
            name,
            merchant: printedBusinessName(outletName),
            amount: fmtIDR(owed),
          }),
        )
      : null;
  // The level's multiplier goes through `Number` before it is formatted, so a text like "1.50"
  // counts as 1.5. If the chat link can't be opened, the failure is swallowed: the page stays as
  // it is and no message appears.
  return (
    <View style={styles.head}>
      <View style={styles.who}>
        <Text role="heading" numberOfLines={2} style={styles.name}>
          {name || t('customerSearch.unnamed')}
        </Text>
        <SubText style={styles.sub}>
          {phone ? formatMemberPhone(phone) : t('members.noPhone')}
          <TierText tier={member.tier} />
          {summary?.last_visit_at &&
            ` · ${t('members.visitsTpl', {
              n: summary.order_count,
              when: formatRelative(summary.last_visit_at, t, locale),
            })}`}
          {summary &&
            summary.lifetime_net_spend_minor > 0 &&
            ` · ${t('members.spentTpl', { amount: fmtIDR(summary.lifetime_net_spend_minor) })}`}
        </SubText>
        {level && (
          <SubText style={styles.sub}>
            {t('member.loyaltyTier.line', {
              tier: pickName(level, locale),
              times: padTextOf(Number(level.earn_multiplier)),
            })}
          </SubText>
        )}
        {member.notes !== '' && <Text style={[styles.notes, { color: theme.text }]}>{member.notes}</Text>}
      </View>
      <View style={styles.actions}>
        {reminder && (
          <GhostButton icon={I.Chat} onPress={() => void Linking.openURL(reminder).catch(() => undefined)}>
            {t('members.remind')}
          </GhostButton>
        )}
        <GhostButton icon={I.Pencil} onPress={props.onEdit}>
          {t('members.edit')}
        </GhostButton>
      </View>
    </View>
  );
}

/**
 * The details start from a width of 240 and grow. Where the buttons no longer fit beside that they
 * wrap below, and `maxWidth` keeps a long name from pushing past the edge.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: 12 },
  who: { flexGrow: 1, flexBasis: 240, maxWidth: '100%', gap: 4 },
  name: { fontSize: 26, lineHeight: 32, fontWeight: '800' },
  sub: { fontSize: 15, lineHeight: 21 },
  notes: { marginTop: 4, fontSize: 15, lineHeight: 21, fontWeight: '500' },
  actions: { flexDirection: 'row', gap: 8 },
});
