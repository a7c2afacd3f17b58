import { businessToday } from '@meradin/domain/schedule/businessDay';
import { StyleSheet } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import { memberDay } from '../members/memberDay';
import { useOutletMembers } from '../members/useOutletMembers';
import { planOfLine, tillMemberDates } from './memberLines';

/** Whose the membership of a line is, and for which days: the customer hears it before they pay. */
export function MemberLineNote({ line }: { line: CartLine }) {
  const plan = planOfLine(line, getCatalog().knownItemsById);
  return plan ? <Note line={line} plan={plan} /> : null;
}

function Note({ line, plan }: { line: CartLine; plan: NonNullable<ReturnType<typeof planOfLine>> }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const customer = useCart((cart) => cart.customer);
  const { rowsFor, clock } = useOutletMembers(useTillOutlet());
  const person = line.member?.beneficiary ?? customer;
  const text = () => {
    if (plan.day_pass) return t('mbr.line.dayPassSub');
    if (!person) return t('mbr.line.forWhom');
    const saleDate = businessToday(clockNow(), clock);
    const { startsOn, endsOn } = tillMemberDates(rowsFor(person.id), {
      itemId: line.itemId!,
      plan,
      saleDate,
      quantity: line.qty,
    });
    const [from, to] = [startsOn, endsOn].map((day) => memberDay(day, locale));
    return t('mbr.line.forNew', { name: person.name, from: from!, to: to! });
  };
  const isOpen = !plan.day_pass && !person;
  return (
    <Text numberOfLines={2} style={[styles.note, { color: isOpen ? theme.tonesGold.fg : theme.textSub }]}>
      {text()}
    </Text>
  );
}

const styles = StyleSheet.create({ note: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' } });
