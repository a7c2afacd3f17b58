/*
 * Draws a row that asks whether the customer in the cart plays in this session or only pays. The
 * first button opens the unit's guest page with the member as a draft. The second adds the pair of
 * session and member to a store outside the component, which every row reads, and so hides the
 * row. The question comes up only for an open session without a member of its own, and only if
 * prepaid lots or a preview show that the answer matters.
 */
import { lotsOfStart } from '@meradin/domain/rental/prepaid/lotsOfStart';
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { createStore, useStore } from '../../platform/createStore';
import { usePrepaidLots } from '../prepaid/usePrepaidLots';
import { rentalNow } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';
import { memberPreview } from '../unit/memberPreview';
import type { UnitPage } from '../unit/unitPage';

/** Who only pays, or collects the points, by game. */
const onlyPays = createStore<ReadonlySet<string>>(new Set());

interface MemberRowProps {
  session: RentalSession;
  onOpen: (tableId: string, page?: UnitPage, draft?: object) => void;
}

/** Asks once whether the member on the bill plays, where that changes what the time costs. */
export function MemberRow({ session, onOpen }: MemberRowProps) {
  const t = useT();
  const theme = useThemeOnly();
  const member = useCart((cart) => cart.customer);
  const { id, table_id, outlet_id, record } = session;
  const isAsked = member !== null && session.member_customer_id === null && record.mode === 'open';
  // Hooks have to run in the same order on each render, so this one is called even when nobody is
  // asked about, and then gets undefined. Until lots arrive, the empty list counts as having none.
  const { lots = [] } = usePrepaidLots(isAsked ? member.id : undefined);
  // The answer belongs to this pair: another customer on the same bill is asked about anew.
  const game = `${id} ${member?.id}`;
  const isAnswered = useStore(onlyPays, (games) => games.has(game));
  if (!isAsked || isAnswered) return null;
  const hasHours = lotsOfStart(lots, record.snapshot.kelasId, record.startedAt).length > 0;
  // Either reason is enough, so the preview is worked out only when no lot fits the start of the
  // session.
  if (!hasHours && memberPreview(session, rentalNow(outlet_id), true) === null) return null;
  const text = t('rental.line.playsTpl', { name: member.name, code: unitCodeOf(table_id) });
  return (
    <View style={[styles.row, { backgroundColor: theme.chip }]}>
      <Text numberOfLines={2} style={styles.text}>
        {text}
      </Text>
      <GhostButton
        testID="member-plays"
        accessibilityLabel={`${text} ${t('rental.line.plays')}`}
        onPress={() => onOpen(table_id, 'guest', { member: { id: member.id, name: member.name } })}
      >
        {t('rental.line.plays')}
      </GhostButton>
      <IconButton
        icon={I.X}
        size={18}
        testID="member-pays"
        label={`${text} ${t('rental.line.onlyPays')}`}
        onPress={() => onlyPays.set((games) => new Set(games).add(game))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 52,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingLeft: 14,
    paddingVertical: 4,
    borderRadius: 14,
  },
  text: { flex: 1, minWidth: 0, fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
