import { StyleSheet, View } from 'react-native';
import { clampText } from '../../../i18n/textLimits';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { secureRandomString } from '../../../platform/random';
import { useEditorText } from '../useEditorText';

const newSku = () => `VAR-${secureRandomString(6, 'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789')}`;

/** The code of a size. Whoever has no system of their own gets one made up. */
export function SkuField({ value, onChange }: { value: string; onChange: (sku: string) => void }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const label = t('catalogItemEditor.field.sku');
  return (
    <FormPart label={label}>
      <View style={styles.line}>
        <View style={styles.field}>
          <TextField
            purpose="code"
            value={value}
            onChangeText={(sku) => onChange(clampText(sku, 'sku'))}
            accessibilityLabel={label}
          />
        </View>
        {value === '' && (
          <Press
            label={t('catalogItemEditor.variants.makeSku')}
            onPress={() => onChange(newSku())}
            style={[styles.make, { backgroundColor: theme.chip }]}
          >
            <I.Sparkles size={20} color={theme.textSub} />
          </Press>
        )}
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: { flex: 1 },
  make: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
});
