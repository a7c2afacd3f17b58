/*
 * Shows old rounds as a list of checkboxes and hands the ticked ones to the caller to be served.
 * The ticks are kept as round keys, not as rounds, so they outlast new round objects arriving
 * through the props. The button's number and the rounds handed over both come from the same
 * filtered list.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { ageMinute, fmtAge } from '../board/boardModel';
import type { BoardRound } from '../board/rounds';
import { whoLabel } from '../card/roundIdentity';
import { DishesText } from './DishesText';

/** Rounds that nobody has cooked for hours: most went out without a tap. */
export function KitchenCleanupSheet(props: {
  rounds: readonly BoardRound[];
  /**
   * On the same clock as sentAtMs, in milliseconds: the age shown is their difference.
   */
  now: number;
  onServe: (rounds: readonly BoardRound[]) => void;
  onClose: () => void;
}) {
  // The first ticks are worked out once, when the sheet opens. A round that arrives or gets paid
  // later isn't ticked by itself, so it can't undo a choice already made.
  const t = useT();
  const tokens = useKitchenTokens();
  // What is paid went out almost for sure.
  const [chosen, setChosen] = useState(
    () => new Set(props.rounds.filter(({ paid }) => paid).map(({ key }) => key)),
  );
  // Filtered from the current rounds: with three keys ticked and one of those rounds gone from the
  // props, the button says 2 and only two are served.
  const picked = props.rounds.filter(({ key }) => chosen.has(key));
  // Makes a new Set each time, because React skips the render when state keeps the same reference.
  // Starting from the latest state, two quick taps both count.
  const toggle = (key: string) =>
    setChosen((now) => new Set(now.has(key) ? [...now].filter((each) => each !== key) : [...now, key]));
  return (
    <ButtonSheet
      title={t('kitchenMode.cleanup.title')}
      subtitle={t('kitchenMode.cleanup.body')}
      subtitleLines={3}
      icon={I.Check}
      width={640}
      onClose={props.onClose}
      label={t('kitchenMode.cleanup.serve', { n: picked.length })}
      disabled={picked.length === 0}
      onPress={() => {
        // The sheet closes without waiting for an outcome, so a failure has to be shown by the
        // caller.
        props.onServe(picked);
        props.onClose();
      }}
    >
      {props.rounds.map((round) => {
        const isChosen = chosen.has(round.key);
        const who = whoLabel(t, round);
        return (
          <Press
            key={round.key}
            role="checkbox"
            label={who}
            checked={isChosen}
            onPress={() => toggle(round.key)}
            style={styles.row}
          >
            <View
              style={[
                styles.box,
                { borderColor: isChosen ? tokens.chosen.bg : tokens.line },
                isChosen && { backgroundColor: tokens.chosen.bg },
              ]}
            >
              {isChosen && <I.Check size={18} color={tokens.chosen.fg} strokeWidth={2.6} />}
            </View>
            <View style={styles.words}>
              <KText style={styles.who}>
                {[
                  who,
                  fmtAge(ageMinute(props.now - round.sentAtMs), t),
                  ...(round.paid ? [t('kitchenMode.card.tag.paid')] : []),
                ].join(' · ')}
              </KText>
              <DishesText lines={round.allLines} />
            </View>
          </Press>
        );
      })}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 8 },
  box: {
    width: 28,
    height: 28,
    borderRadius: 8,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, minWidth: 0, gap: 2 },
  who: { fontSize: 17, lineHeight: 23, fontWeight: '700' },
});
