/*
 * Draws a card for each business and in it a row for each outlet, which hands its two ids to
 * `onPick`. WorkplaceList looks up the business that holds the lock once and passes it to the
 * cards; each card then works out whether it is locked out and which of its rows are disabled,
 * busy or failed. Nothing is kept in state here: the busy outlet, the errors and the lock are
 * props, so a row changes only when the caller passes new ones.
 */
import { asVertical } from '@meradin/domain/outlet/vertical';
import type { Workplace } from '@meradin/wire/session/me';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Gradient } from '../../kit/Gradient';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { monoTone } from '../../kit/phone/monoTone';
import { initials } from '../../kit/text/initials';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { pairingFailureCopy } from '../../shell/notices/pairingFailureCopy';
import { staffRoleFromServer, staffRoleLabelKey } from '../staffRoles';

/**
 * If asVertical has no answer, the key falls back to 'workplace.vertical.fnb' instead of ending in
 * 'undefined'.
 */
export const workplaceVerticalKey = (vertical: string): string =>
  `workplace.vertical.${asVertical(vertical) ?? 'fnb'}`;

/**
 * Apart from `workplaces` and `wide`, the props reach each card unchanged. With only the two
 * required ones, no outlet is busy, failed or locked, and just a suspended business is disabled.
 */
export interface WorkplaceListProps {
  workplaces: readonly Workplace[];
  onPick: (tenantId: string, outletId: string) => void;
  /**
   * While this is set, the rows of all cards are disabled, so a second choice can't start before
   * the first has ended. Only the row with this id shows as busy.
   */
  busyOutletId?: string;
  /** Why an outlet could not be entered, by its id. */
  errors?: Partial<Record<string, string>>;
  /** The business whose unsent work keeps the device. */
  lockedTenantId?: string | null;
  /**
   * Shown in the discard link only; a missing count reads as 0.
   */
  unsentCount?: number;
  /**
   * Without it a locked-out card still says why it is closed, but offers no way to discard.
   */
  onDiscardLocked?: () => void;
  /**
   * Puts cards side by side, though a single business keeps the whole width.
   */
  wide?: boolean;
  /** On paper of its own, such as a sheet. */
  flat?: boolean;
}

/** The businesses of an account, with the outlets where it may work. */
export function WorkplaceList({ workplaces, wide, ...list }: WorkplaceListProps) {
  // Undefined when there is no lock or its business isn't in the list; no card is locked out then.
  const locked = workplaces.find(({ tenant_id }) => tenant_id === list.lockedTenantId);
  return (
    <View style={styles.cards}>
      {workplaces.map((workplace, place) => (
        <View key={workplace.tenant_id} style={wide && workplaces.length > 1 ? styles.half : styles.whole}>
          <Card {...list} workplace={workplace} place={place} lockedBy={locked} />
        </View>
      ))}
    </View>
  );
}

/**
 * One business with its outlets. Suspension and lock each put a note above the rows, and both dim
 * and disable them.
 */
function Card(
  props: Omit<WorkplaceListProps, 'workplaces' | 'wide'> & {
    workplace: Workplace;
    /**
     * The position in the list chooses the colours of the mark, so a business may change colour
     * when the order changes.
     */
    place: number;
    /**
     * The same for all cards, so it can be the very business of this card, whose outlets then stay
     * open.
     */
    lockedBy?: Workplace;
  },
) {
  const { workplace, lockedBy, busyOutletId } = props;
  const theme = useThemeOnly();
  const t = useT();
  // Comparing the objects is enough, because `lockedBy` was found in the same array. With work of
  // 'cafe' unsent, 'cafe' stays open and 'shop' is locked out, while a suspended 'closed' shows
  // only its own note, as discarding the work wouldn't open it.
  const isLockedOut = lockedBy !== undefined && lockedBy !== workplace && !workplace.suspended;
  const role = t(staffRoleLabelKey(staffRoleFromServer(workplace.role)));
  // With `flat` the style is `false`, which React Native ignores: background and shadow go, and so
  // does the card's padding.
  return (
    <View
      style={!props.flat && [styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <View style={styles.head}>
        <Gradient colors={monoTone(`${props.place}`)} direction="steep" style={styles.mark}>
          <Text allowFontScaling={false} style={styles.initials}>
            {initials(workplace.tenant_name)}
          </Text>
        </Gradient>
        <View style={styles.fill}>
          <Text numberOfLines={2} style={styles.name}>
            {workplace.tenant_name}
          </Text>
          <MutedText numberOfLines={2} style={styles.second}>
            {[workplace.business_name !== workplace.tenant_name && workplace.business_name, role]
              .filter(Boolean)
              .join(' · ')}
          </MutedText>
        </View>
      </View>
      {workplace.suspended && (
        <Text style={[styles.note, { color: theme.tonesGold.fg }]}>{t('workplace.suspended')}</Text>
      )}
      {isLockedOut && (
        <View style={styles.note}>
          <Text style={[styles.second, { color: theme.tonesGold.fg }]}>
            {t('workplace.lockedByUnsent', { merchant: lockedBy.tenant_name })}
          </Text>
          {props.onDiscardLocked && (
            <Press onPress={props.onDiscardLocked} style={styles.discard}>
              <Text style={[styles.link, { color: theme.text }]}>
                {t('workplace.discardLocked', { count: `${props.unsentCount ?? 0}` })}
              </Text>
            </Press>
          )}
        </View>
      )}
      {workplace.outlets.map((outlet) => {
        // Errors are kept by outlet id, so a failure marks its own row and leaves the others as
        // they were.
        const error = props.errors?.[outlet.id];
        const copy = error ? pairingFailureCopy(error) : null;
        // The filter drops an empty address, so that no separator is left hanging after the
        // vertical.
        const about = [t(workplaceVerticalKey(outlet.vertical)), outlet.address].filter(Boolean).join(' · ');
        // A choice in progress disables the row as well, but doesn't dim it: the `off` style below
        // is only for a lock or a suspension.
        const off = isLockedOut || workplace.suspended || busyOutletId !== undefined;
        // A failed row shows the title of its error in place of vertical and address, and a retry
        // chip in place of the chevron. The chip has no handler of its own: a press anywhere on
        // the row calls `onPick` with the same ids again.
        return (
          <Press
            key={outlet.id}
            label={`${workplace.tenant_name} · ${outlet.name}`}
            disabled={off}
            busy={busyOutletId === outlet.id}
            onPress={() => props.onPick(workplace.tenant_id, outlet.id)}
            style={[
              styles.outlet,
              { borderTopColor: theme.rowRule },
              (isLockedOut || workplace.suspended) && styles.off,
            ]}
          >
            <I.Store size={20} color={theme.textSub} />
            <View style={styles.fill}>
              <Text numberOfLines={2} style={styles.outletName}>
                {outlet.name}
              </Text>
              <Text
                numberOfLines={2}
                style={[styles.second, { color: copy ? theme.tonesRose.fg : theme.textMuted }]}
              >
                {copy ? t(copy.title) : about}
              </Text>
            </View>
            {copy ? (
              <View style={[styles.retry, { backgroundColor: theme.chip }]}>
                <Text style={styles.retryText}>{t('workplace.retry')}</Text>
              </View>
            ) : busyOutletId === outlet.id ? (
              <I.Clock size={20} color={theme.textMuted} />
            ) : (
              <I.Chevron size={20} color={theme.textMuted} />
            )}
          </Press>
        );
      })}
    </View>
  );
}

/**
 * Two halves of 49% leave 2% for the gap of 12, which is enough from a width of 600: at 728 they
 * leave 14.56. The `maxWidth` stops a lone card in the last row from growing across all of it.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  whole: { width: '100%' },
  half: { width: '49%', flexGrow: 1, maxWidth: '49.4%' },
  card: { borderRadius: 20, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 6 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingBottom: 12 },
  mark: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  initials: { color: '#FFFFFF', fontSize: 16, fontWeight: '700' },
  fill: { flex: 1, minWidth: 0 },
  name: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  second: { fontSize: 12.5, lineHeight: 17 },
  note: { paddingBottom: 8, fontSize: 12.5, lineHeight: 17 },
  discard: { minHeight: 44, justifyContent: 'center' },
  link: { fontSize: 13, fontWeight: '600', textDecorationLine: 'underline' },
  outlet: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    borderTopWidth: 1,
  },
  off: { opacity: 0.5 },
  outletName: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  retry: { height: 32, borderRadius: 12, paddingHorizontal: 12, justifyContent: 'center' },
  retryText: { fontSize: 13, fontWeight: '600' },
});
