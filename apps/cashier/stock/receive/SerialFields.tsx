import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { submittedScanText } from '../../kit/scan/submittedScanText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { addSerialTo, changeLine, type ReceiveLine, receivedOf } from './deliveries';

/** The numbers on the pieces that came, one after the other. */
export function SerialFields({ line, isLocked }: { line: ReceiveLine; isLocked: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const [typed, setTyped] = useState('');
  const { serials = [], key, isFresh } = line;
  const isComplete = serials.length === receivedOf(line);
  return (
    <View style={styles.part}>
      <TextField
        // A scanner types letters, too, which the keys of the pad don't take.
        autoFocus={!isPhone}
        prefixIcon={I.Scan}
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={(event) => {
          addSerialTo(line, submittedScanText(event, typed));
          setTyped('');
        }}
        submitBehavior="submit"
        editable={!isLocked}
        autoCorrect={false}
        autoCapitalize="characters"
        maxLength={100}
        placeholder={t('serial.enter')}
        accessibilityLabel={t('serial.enter')}
      />
      <ChipRow>
        <Text style={[styles.count, { color: isComplete ? theme.tonesGreen.fg : theme.tonesRose.fg }]}>
          {t('serial.enteredTpl', { n: serials.length, of: receivedOf(line) })}
        </Text>
        {[...serials].reverse().map((serial) => (
          <Press
            key={serial}
            label={t('serial.removeTpl', { serial })}
            disabled={isLocked}
            onPress={() => changeLine(key, { serials: serials.filter((each) => each !== serial), isFresh })}
            style={[styles.number, { backgroundColor: theme.chip }]}
          >
            <Text style={styles.text}>{serial}</Text>
            <I.X size={14} color={theme.textSub} />
          </Press>
        ))}
      </ChipRow>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 4 },
  count: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  number: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderRadius: 12,
  },
  text: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
