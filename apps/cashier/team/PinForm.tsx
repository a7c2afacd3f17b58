/*
 * Lets a PIN be typed on a numpad or swapped for a random one. It keeps no state: each key hands
 * the complete new string to onChange, and the parent passes it back as pin.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { Numpad } from '../kit/pad/Numpad';
import { BigPin } from './BigPin';
import { randomPin } from './newPerson';

/** A PIN for someone else: in clear, since it has to be told. */
export function PinForm(props: { pin: string; onChange: (pin: string) => void; onEnter?: () => void }) {
  const t = useT();
  const { pin, onChange } = props;
  // A digit after a whole PIN begins another one.
  const type = (digit: string) => onChange(pin.length < PIN_LENGTH ? pin + digit : digit);
  // Backspace on an empty PIN yields an empty one again. Whether Enter does anything is up to the
  // parent, which can leave onEnter undefined while the PIN is too short.
  return (
    <View style={styles.form}>
      <BigPin pin={pin} />
      <GhostButton icon={I.Refresh} onPress={() => onChange(randomPin())} style={styles.other}>
        {t('team.pin.other')}
      </GhostButton>
      <Numpad
        onDigit={type}
        onBackspace={() => onChange(pin.slice(0, -1))}
        onClear={() => onChange('')}
        restore={() => onChange(pin)}
        keyHeight={56}
        keyboard={{ onEnter: props.onEnter }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { width: '100%', maxWidth: 360, alignSelf: 'center', gap: 16, paddingBottom: 8 },
  other: { alignSelf: 'center' },
});
