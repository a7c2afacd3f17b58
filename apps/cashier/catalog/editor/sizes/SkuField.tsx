import { StyleSheet, View } from 'react-native';
import { clampText } from '../../../i18n/textLimits';
import { IconButton } from '../../../kit/controls/IconButton';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useToast } from '../../../kit/toast/useToast';
import { canCopyText, copyText } from '../../../platform/media/copyText';
import { secureRandomString } from '../../../platform/random';
import { useEditorText } from '../useEditorText';

interface SkuFieldProps {
  value: string;
  onChange: (sku: string) => void;
  /** Of the item itself, whose sizes have codes of their own. */
  hint?: string;
}

const newSku = () => `VAR-${secureRandomString(6, 'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789')}`;

/** The code of an item or a size, to be copied into other lists. Whoever has no system of their own gets one for a size. */
export function SkuField({ value, onChange, hint }: SkuFieldProps) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const toast = useToast();
  const label = t('catalogItemEditor.field.sku');
  const copy = () =>
    copyText(value).then(
      () => toast.show(t('phone.itemEditor.skuCopied'), { tone: 'success' }),
      () => toast.show(value, { wrap: true, ms: 8000 }),
    );
  return (
    <FormPart label={label} hint={hint}>
      <View style={styles.line}>
        <View style={styles.field}>
          <TextField
            purpose="code"
            value={value}
            onChangeText={(sku) => onChange(clampText(sku, 'sku'))}
            accessibilityLabel={label}
          />
        </View>
        {value !== '' && canCopyText() && (
          <IconButton
            icon={I.Copy}
            label={t('phone.itemEditor.menu.copySku')}
            onPress={copy}
            style={[styles.make, { backgroundColor: theme.chip }]}
          />
        )}
        {value === '' && !hint && (
          <IconButton
            icon={I.Sparkles}
            label={t('catalogItemEditor.variants.makeSku')}
            onPress={() => onChange(newSku())}
            style={[styles.make, { backgroundColor: theme.chip }]}
          />
        )}
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: { flex: 1 },
  make: { borderRadius: 14 },
});
