/*
 * Takes a barcode by typing, from a connected scanner or from the camera, and warns when it
 * belongs to something else or looks mistyped. The parent holds the text, and each way of entry
 * ends in its `onChange`. A typed code is looked up when the field loses focus, a scanned one at
 * once. Neither warning keeps the code from being passed on.
 */
import { isEan13 } from '@meradin/domain/catalog/isEan13';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchBarcodeConflicts } from '../../../api/catalog/itemWrites';
import { IconButton } from '../../../kit/controls/IconButton';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { CameraScanSheet, type ScanOutcome } from '../../../kit/scan/CameraScanSheet';
import { ScanCatcher } from '../../../kit/scan/ScanCatcher';
import { ProblemText } from '../../../kit/text/ProblemText';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useEditorText } from '../useEditorText';

/** Says at once when something else is sold under the same code. */
export function BarcodeField(props: {
  value: string;
  sizeId?: string;
  /** Takes what a connected scanner reads though nobody has tapped the field. */
  hearsScanner?: boolean;
  onChange: (text: string) => void;
}) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const [taken, setTaken] = useState<{ code: string; name: string }>();
  const { value, sizeId } = props;
  const label = t('catalogItemEditor.field.barcode');
  // As long as those that are printed on goods.
  const isMistyped = /^\d{13}$/.test(value) && !isEan13(value);
  const [isScanning, setScanning] = useState(false);
  // Names the first owner that is found. An empty answer leaves `owner` undefined, which clears
  // the warning of an earlier lookup.
  const check = async (code: string) => {
    const [owner] = await fetchBarcodeConflicts(code, sizeId);
    // The code is kept beside the name because the text may change while the lookup runs. If the
    // answer for one code arrives when another is in the field, `taken.code === value` fails and
    // the name stays hidden.
    setTaken(owner && { code, name: owner.name });
  };
  // The code is handed to `check` directly, since `value` in this render is still the text from
  // before `onChange`.
  const takeScanned = (code: string): ScanOutcome => {
    setScanning(false);
    props.onChange(code);
    void check(code);
    return { kind: 'opened' };
  };
  // A known owner comes before the hint about a slip, so at most one of them shows. The hint needs
  // exactly 13 digits that `isEan13` refuses: a code of 12 digits or one with letters gets none.
  return (
    <FormPart
      label={label}
      more={
        taken?.code === value ? (
          <ProblemText style={styles.taken}>
            {t('catalogItemEditor.variants.barcodeTakenTpl', { name: taken.name })}
          </ProblemText>
        ) : (
          isMistyped && (
            <Text aria-live="polite" style={[styles.taken, { color: theme.tonesGold.fg }]}>
              {t('catalogItemEditor.variants.barcodeMistyped')}
            </Text>
          )
        )
      }
    >
      <View style={styles.line}>
        <View style={styles.field}>
          <TextField
            purpose="code"
            // Else a scanner types the new code behind the old one.
            selectTextOnFocus
            value={value}
            onChangeText={props.onChange}
            onBlur={() => void check(value)}
            accessibilityLabel={label}
          />
        </View>
        <IconButton
          icon={I.Scan}
          label={t('scan.title')}
          onPress={() => setScanning(true)}
          style={[styles.scan, { backgroundColor: theme.chip }]}
        />
      </View>
      {props.hearsScanner && <ScanCatcher onScan={({ code }) => takeScanned(code)} />}
      <CameraScanSheet open={isScanning} onClose={() => setScanning(false)} onCode={takeScanned} />
    </FormPart>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: 8 },
  field: { flex: 1 },
  scan: { borderRadius: 14 },
  taken: { fontSize: 13, lineHeight: 18 },
});
