import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { fetchBarcodeConflicts } from '../../../api/catalog/itemWrites';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useEditorText } from '../useEditorText';

/** Says at once when something else is sold under the same code. */
export function BarcodeField(props: { value: string; sizeId?: string; onChange: (text: string) => void }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const [taken, setTaken] = useState<{ code: string; name: string }>();
  const { value, sizeId } = props;
  const label = t('catalogItemEditor.field.barcode');
  const check = async () => {
    const [owner] = await fetchBarcodeConflicts(value, sizeId);
    setTaken(owner && { code: value, name: owner.name });
  };
  return (
    <FormPart
      label={label}
      more={
        taken?.code === value && (
          <Text role="alert" style={[styles.taken, { color: theme.tonesRose.fg }]}>
            {t('catalogItemEditor.variants.barcodeTakenTpl', { name: taken.name })}
          </Text>
        )
      }
    >
      <TextField
        purpose="code"
        value={value}
        onChangeText={props.onChange}
        onBlur={() => void check()}
        accessibilityLabel={label}
      />
    </FormPart>
  );
}

const styles = StyleSheet.create({ taken: { fontSize: 13, lineHeight: 18 } });
