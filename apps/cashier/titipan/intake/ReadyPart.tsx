/*
 * Draws the ready time as a tile that calls onChoose, a line of advice above it and, where the
 * settings have bags, a stepper beside it. What is shown comes from the intake, and nothing is
 * kept here. A new bag count goes to the drop-off through changeDropOff and comes back with the
 * next intake.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { I } from '../../kit/icons/I';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { whenWord } from '../board/goodsWords';
import { bagsOfOrder, changeDropOff } from './dropOff';
import { durationText } from './durationText';
import { hasBags } from './refField';
import type { Intake } from './useIntake';

/** When it can be fetched, and in how many bags. */
export function ReadyPart({ intake, onChoose }: { intake: Intake; onChoose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // A second line would push the button under the keyboard.
  const isCramped = useIsCramped();
  // One piece of advice is shown at most: `early` goes before `inVain`, and that before `sooner`.
  // The first two are gold because something is wrong with the time, and `early` tints the tile as
  // well.
  const { cart, dropOff, settings, early, sooner, inVain, readyAt, words } = intake;
  // `sooner!` holds because the outer test has found one of the three set and the inner choice has
  // ruled out the other two; change both together. The bag count is worked out from the order
  // until somebody steps it, and from then on dropOff.bags wins, between 1 and 99.
  return (
    <>
      {(early || inVain || sooner) && (
        <Text
          numberOfLines={isCramped ? 1 : undefined}
          style={[styles.warn, { color: early || inVain ? theme.tonesGold.fg : theme.textSub }]}
        >
          {early
            ? t('titipanForm.needs', { name: early.name, time: durationText(t, early.minutes) })
            : inVain
              ? t('titipanForm.notSooner', inVain)
              : t('titipanForm.sooner', { name: sooner!.name })}
        </Text>
      )}
      <View style={styles.tiles}>
        <Press
          onPress={onChoose}
          testID="intake-ready"
          style={[styles.tile, { backgroundColor: early ? theme.tonesGold.bg : theme.chip }]}
        >
          <View style={styles.tileHead}>
            <SubText style={styles.label}>{t('titipanForm.ready')}</SubText>
            <I.ChevronD size={18} color={theme.textSub} />
          </View>
          <Text numberOfLines={1} adjustsFontSizeToFit style={styles.when}>
            {whenWord(readyAt, words)}
          </Text>
        </Press>
        {hasBags(settings) && (
          <View style={[styles.bags, { backgroundColor: theme.chip }]}>
            <SubText style={styles.label}>{t('titipanForm.bags')}</SubText>
            <CountStepper
              count={dropOff.bags ?? bagsOfOrder(cart.order)}
              min={1}
              max={99}
              onChange={(bags) => changeDropOff({ bags })}
            />
          </View>
        )}
      </View>
    </>
  );
}

/**
 * The tile takes the width that the bags leave, and minWidth 0 keeps a long time from pushing them
 * out of the row.
 */
const styles = StyleSheet.create({
  warn: { paddingVertical: 4, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  tiles: { flexDirection: 'row', gap: 8 },
  tile: { flex: 1, minWidth: 0, paddingVertical: 10, paddingHorizontal: 14, borderRadius: 16 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  tileHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  when: { fontSize: 19, lineHeight: 26, fontWeight: '700', letterSpacing: -0.2 },
  bags: { alignItems: 'center', paddingTop: 10, paddingHorizontal: 6, borderRadius: 16 },
});
