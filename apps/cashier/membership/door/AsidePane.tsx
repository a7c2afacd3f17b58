/*
 * Draws the people set aside at the door: the first as a full card with verdict, debt and all
 * their actions, the others as short rows with one action. Actions go up through onAct, and
 * nothing here carries them out. A tap on a row's name goes to the shared doorCases instead, and
 * the pane counts on its parent to hand the new order back in as people.
 */
import { StyleSheet, View } from 'react-native';
import { useDebt } from '../../customers/useDebt';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { doorCases, setAside } from './doorCases';
import type { DoorAction } from './doorPolicy';
import { membershipText, type Spoken, verdictText } from './doorTexts';
import type { JudgedCase } from './judgeCase';

interface AsideProps {
  people: readonly JudgedCase[];
  spoken: Spoken;
  /** Of the plan that somebody would renew. */
  priceOf: (one: JudgedCase) => number | undefined;
  onAct: (one: JudgedCase, action: DoorAction) => void;
  /**
   * Holds back the action buttons while a write runs. The tap that brings a row to the front stays
   * open.
   */
  isBusy: boolean;
}

/** Who may not enter yet waits here, while the others go past. */
export function AsidePane({ people, ...props }: AsideProps) {
  const t = useT();
  const theme = useThemeOnly();
  // The order of people decides who gets the card. With nobody waiting the pane takes no room at
  // all; the return stands after the hooks, so their order is the same on each draw.
  const [first, ...others] = people;
  if (!first) return null;
  return (
    <View style={styles.pane}>
      <View style={styles.title}>
        <Text role="heading" style={styles.heading}>
          {t('mbr.door.aside')}
        </Text>
        <View style={[styles.count, { backgroundColor: theme.tonesRose.bg }]}>
          <Text style={[styles.countText, { color: theme.tonesRose.fg }]}>{people.length}</Text>
        </View>
      </View>
      <Waiting one={first} {...props} />
      {others.map((one) => (
        <WaitingRow key={one.customerId} one={one} {...props} />
      ))}
    </View>
  );
}

type OneProps = Omit<AsideProps, 'people'> & { one: JudgedCase };

/**
 * The card has no key, so when somebody else moves to the front the same card stays and its text
 * changes. Being an assertive live region, it then gets read out at once by a screen reader; the
 * buttons stand outside it and aren't read along.
 */
function Waiting({ one, spoken, priceOf, onAct, isBusy }: OneProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { tone, actions } = one.outcome;
  // One tone colours the background, the text and the icon alike: gold takes tonesGold for all
  // three. A new tone needs an entry here, or there would be no colours to read from.
  const colours = { rose: theme.tonesRose, gold: theme.tonesGold, green: theme.tonesGreen }[tone];
  // The order of the actions is their rank. From renew, pin_in, cancel, the first becomes the
  // large button, with the price because it is renew, and the other two become the small ones
  // below. An empty list draws no button.
  const [first, ...others] = actions;
  // Asked for the card only, so the rows behind it never show what their people owe. A debt of 0
  // leaves the line out.
  const debt = useDebt(one.customerId);
  return (
    <View style={styles.one}>
      <View aria-live="assertive" style={[styles.card, { backgroundColor: colours.bg }]}>
        <View style={styles.who}>
          <Text numberOfLines={1} style={[styles.name, { color: colours.fg }]}>
            {one.name}
          </Text>
          {one.memberNo && <Text style={[styles.number, { color: colours.fg }]}>{one.memberNo}</Text>}
        </View>
        <View style={styles.verdict}>
          {tone === 'rose' ? (
            <I.X size={26} color={colours.fg} strokeWidth={3} />
          ) : (
            <I.Hold size={26} color={colours.fg} strokeWidth={3} />
          )}
          <Text numberOfLines={2} style={[styles.word, { color: colours.fg }]}>
            {verdictText(one, spoken)}
          </Text>
        </View>
        <Text style={[styles.about, { color: colours.fg }]}>{membershipText(one, spoken)}</Text>
        {debt > 0 && (
          <Text style={[styles.about, { color: colours.fg }]}>
            {t('members.owesTpl', { amount: fmtIDR(debt) })}
          </Text>
        )}
      </View>
      {first && (
        <PrimaryCta
          label={t(`mbr.door.act.${first}`)}
          amount={first === 'renew' ? priceOf(one) : undefined}
          busy={isBusy}
          onPress={() => onAct(one, first)}
        />
      )}
      {others.length > 0 && (
        <View style={styles.others}>
          {others.map((action) => (
            <GhostButton
              key={action}
              disabled={isBusy}
              onPress={() => onAct(one, action)}
              style={styles.other}
            >
              {t(`mbr.door.act.${action}`)}
            </GhostButton>
          ))}
        </View>
      )}
    </View>
  );
}

/** A tap brings them to the front again. */
function WaitingRow({ one, spoken, onAct, isBusy }: OneProps) {
  const t = useT();
  const theme = useThemeOnly();
  // A row offers just the first action; for the others the person has to be brought to the front.
  // It doesn't take priceOf either, so a renewal offered here bears no price.
  const [first] = one.outcome.actions;
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <Press label={one.name} onPress={() => setAside(openCase(one))} style={styles.person}>
        <Text numberOfLines={1} style={styles.rowName}>
          {one.name}
        </Text>
        <Text numberOfLines={1} style={[styles.rowAbout, { color: theme.tonesGold.fg }]}>
          {verdictText(one, spoken)}
        </Text>
      </Press>
      {first && (
        <GhostButton disabled={isBusy} onPress={() => onAct(one, first)}>
          {t(`mbr.door.act.${first}`)}
        </GhostButton>
      )}
    </View>
  );
}

/**
 * The pane holds judged cases, while setAside is handed the case as the store keeps it, so that
 * one is looked up by customer at the moment of the tap. The ! rests on the row's person still
 * being in aside then.
 */
const openCase = ({ customerId }: JudgedCase) =>
  doorCases.get().aside.find((each) => each.customerId === customerId)!;

/**
 * Small buttons stand two to a line: twice 45% and the gap fit, a third wraps. As they may grow, a
 * lone one fills its whole line.
 */
const styles = StyleSheet.create({
  pane: { gap: 12 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 36 },
  heading: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  count: { minWidth: 24, paddingHorizontal: 7, paddingVertical: 2, borderRadius: 12, alignItems: 'center' },
  countText: { fontSize: 13, lineHeight: 18, fontWeight: '700' },
  one: { gap: 8 },
  card: { padding: 18, borderRadius: 18, gap: 4 },
  who: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  name: { flex: 1, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  number: { fontSize: 14, lineHeight: 18, fontVariant: ['tabular-nums'] },
  verdict: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  word: { flex: 1, fontSize: 28, lineHeight: 34, fontWeight: '700', letterSpacing: -0.5 },
  about: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  others: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  other: { flexGrow: 1, flexBasis: '45%' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingTop: 12, borderTopWidth: 1 },
  person: { flex: 1, minWidth: 0, minHeight: 44, justifyContent: 'center' },
  rowName: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  rowAbout: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
