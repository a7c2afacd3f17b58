/*
 * Asks which outlet this device belongs to and hands the answer to the caller. A tap on a card
 * only changes the local choice; `onSelect` runs with the button below. The caller owns the rest:
 * `busy` while the choice is being worked on, and `message` if it failed.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AuthFrame } from '../signin/AuthFrame';
import { TextLink } from '../signin/TextLink';

/**
 * An outlet without an address, or with an empty one, gets a card with just its name.
 */
export interface OutletEntry {
  id: string;
  name: string;
  address?: string;
}

/** One business with several outlets: which one is this? */
export function OutletScreen(props: {
  outlets: readonly OutletEntry[];
  onSelect: (outletId: string) => void;
  busy?: boolean;
  /** Why the last choice didn't work. */
  message?: string;
  onSignOut: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // The first outlet is chosen from the start, so the button works without a tap. This is read at
  // mount only: a list that changes later doesn't move the choice. With no outlets it is
  // undefined, and the button stays disabled.
  const [chosen, setChosen] = useState(props.outlets[0]?.id);
  return (
    <AuthFrame
      title={t('phone.auth.outlet.title')}
      lead={t('phone.auth.outlet.subtitle')}
      foot={
        <View>
          <ProblemText style={styles.message}>{props.message}</ProblemText>
          <PrimaryCta
            label={t('phone.onboarding.next')}
            disabled={!chosen}
            busy={props.busy}
            onPress={() => chosen && props.onSelect(chosen)}
          />
          <TextLink label={t('gate.signOut')} onPress={props.onSignOut} style={styles.out} />
        </View>
      }
    >
      <View role="radiogroup" style={styles.list}>
        {props.outlets.map(({ id, name, address }) => {
          // Exactly one card can match, as long as the ids are unique. The state is shown by
          // border, background, icon colour and tick, and told to screen readers through
          // `checked`.
          const isChosen = id === chosen;
          return (
            <Press
              key={id}
              role="radio"
              label={name}
              checked={isChosen}
              disabled={props.busy}
              onPress={() => setChosen(id)}
              style={[
                styles.card,
                { borderColor: isChosen ? theme.text : theme.chipBorder },
                isChosen && { backgroundColor: theme.chip },
              ]}
            >
              <I.Store size={22} color={isChosen ? theme.text : theme.textMuted} />
              <View style={styles.fill}>
                <Text numberOfLines={2} style={styles.name}>
                  {name}
                </Text>
                {address ? (
                  <MutedText numberOfLines={2} style={styles.address}>
                    {address}
                  </MutedText>
                ) : null}
              </View>
              {isChosen && <I.Check size={22} strokeWidth={2.4} />}
            </Press>
          );
        })}
      </View>
    </AuthFrame>
  );
}

/**
 * The border is 1.5 wide on every card and only changes colour, so choosing one doesn't shift the
 * layout. `minWidth: 0` lets a long name shrink and wrap instead of pushing the tick out of the
 * card.
 */
const styles = StyleSheet.create({
  list: { gap: 8, marginTop: 24 },
  card: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderRadius: 16,
    borderWidth: 1.5,
  },
  fill: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  address: { fontSize: 13, lineHeight: 18 },
  message: { marginBottom: 12, fontSize: 14, lineHeight: 19, textAlign: 'center' },
  out: { alignSelf: 'center', marginTop: 4 },
});
