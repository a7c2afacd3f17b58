/*
 * Lets somebody choose which message a customer gets, and opens it in a messenger by the link that
 * belongs to the choice. The sheet sends nothing itself and only learns whether the link could be
 * opened.
 */
import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import type { Contact } from './contact';

/** What the customer will read, before it is sent. */
export function ContactSheet(props: { contact: Contact; name: string; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const { contact, onClose } = props;
  // Holds the kind and not the choice itself, so that the text and link are looked up again in the
  // current `contact` on each render.
  const [kind, setKind] = useState(contact.initial);
  // Undefined when no choice has this kind. The button is then disabled until somebody picks one.
  const chosen = contact.choices.find((choice) => choice.kind === kind);
  const send = () => {
    if (!chosen) return;
    // The sheet closes only once the link has opened. If it can't be opened, a toast says so and
    // the choice stays.
    Linking.openURL(chosen.url).then(onClose, () =>
      toast.show(t('titipanHandover.noMessenger'), { tone: 'warn' }),
    );
  };
  return (
    <ButtonSheet
      onClose={onClose}
      icon={I.Chat}
      title={t('titipanHandover.tellTpl', { name: props.name })}
      label={t('titipanHandover.openMessenger')}
      disabled={!chosen}
      onPress={send}
    >
      <View role="radiogroup" style={styles.choices}>
        {contact.choices.map((choice) => {
          // Comparing the objects works because `chosen` was found in this same list. The chosen
          // text is shown in full, to be read before it goes out, and the others are cut to one
          // line.
          const isChosen = choice === chosen;
          return (
            <Press
              key={choice.kind}
              role="radio"
              checked={isChosen}
              onPress={() => setKind(choice.kind)}
              style={[styles.choice, { backgroundColor: isChosen ? theme.tonesGreen.bg : theme.chip }]}
            >
              <Text style={styles.label}>{choice.label}</Text>
              <Text numberOfLines={isChosen ? undefined : 1} style={styles.text}>
                {choice.text}
              </Text>
            </Press>
          );
        })}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  choices: { gap: 8 },
  choice: { gap: 4, padding: 12, borderRadius: 14 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  text: { fontSize: 14, lineHeight: 20 },
});
