/*
 * Shows a toggle and, once it is open, two fields for the English and Chinese names of a new
 * category. It keeps no state: the caller owns both names and whether they are open, and hears of
 * changes through the callbacks. Closing takes the fields off the screen but leaves the names with
 * the caller.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SubText } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** The names of a new category for those who read another language, behind a tap. */
export function CategoryTranslationFields(props: {
  open: boolean;
  onToggle: () => void;
  en: string;
  zh: string;
  onChangeEn: (name: string) => void;
  onChangeZh: (name: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const Arrow = props.open ? I.ChevronD : I.Chevron;
  // A plain function that returns an element, not a component. A component declared in here would
  // be a new type on each render, so React would remount the field and typing would lose its
  // focus. The text is clamped before it reaches the caller, so the caller gets the clamped name.
  const field = (labelKey: string, value: string, onChange: (name: string) => void) => (
    <TextField
      purpose="itemName"
      value={value}
      onChangeText={(text) => onChange(clampText(text, 'categoryName'))}
      placeholder={t(labelKey)}
      accessibilityLabel={t(labelKey)}
    />
  );
  return (
    <View style={styles.names}>
      <Press
        testID="new-category-translations-toggle"
        expanded={props.open}
        onPress={props.onToggle}
        style={styles.toggle}
      >
        <Arrow size={18} color={theme.textSub} />
        <SubText style={styles.text}>{t('phone.itemEditor.info.nameLocalized')}</SubText>
      </Press>
      {props.open && field('catalogItemEditor.category.nameEn', props.en, props.onChangeEn)}
      {props.open && field('catalogItemEditor.category.nameZh', props.zh, props.onChangeZh)}
    </View>
  );
}

const styles = StyleSheet.create({
  names: { flexBasis: '100%', gap: 8 },
  toggle: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44 },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
