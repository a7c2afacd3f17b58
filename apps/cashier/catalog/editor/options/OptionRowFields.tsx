import { StyleSheet, View } from 'react-native';
import { TextField } from '../../../kit/form/TextField';
import { I, type IconComponent } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCan } from '../../../session/permissions/useCan';
import { OptionRecipeLine } from '../optionRecipe/OptionRecipeLine';
import { useEditorText } from '../useEditorText';
import type { OptionRow } from './groupForm';

const LONGEST = 40;

/** One option: its name, and what it adds to the price. */
export function OptionRowFields(props: {
  row: OptionRow;
  at: number;
  isLocked: boolean;
  onChange: (part: Partial<OptionRow>) => void;
  onUp?: () => void;
  onRemove?: () => void;
}) {
  const t = useEditorText();
  const { row, isLocked } = props;
  const mayReprice = useCan('menu.item.price_edit');
  const label = t('catalogItemEditor.modifiers.optionTpl', { n: props.at + 1 });
  const name = row.name.trim() || label;
  return (
    <View>
      <View style={styles.row}>
        <View style={styles.name}>
          <TextField
            purpose="itemName"
            maxLength={LONGEST}
            value={row.name}
            onChangeText={isLocked ? undefined : (text) => props.onChange({ name: text })}
            placeholder={label}
            accessibilityLabel={label}
          />
        </View>
        <PadAmountTile
          signed
          zeroOk
          title={t('catalogItemEditor.modifiers.priceTpl', { name })}
          value={row.priceText}
          onChange={(text) => props.onChange({ priceText: Number(text) ? text : '' })}
          placeholder={t('catalogItemEditor.modifiers.freeBadge')}
          placeholderPlain
          disabled={isLocked || !mayReprice}
          style={styles.price}
        />
        <RowButton
          icon={I.ArrowU}
          label={t('catalogItemEditor.modifiers.upTpl', { name })}
          onPress={isLocked ? undefined : props.onUp}
        />
        <RowButton
          icon={I.X}
          label={t('catalogItemEditor.modifiers.removeTpl', { name })}
          onPress={isLocked ? undefined : props.onRemove}
        />
      </View>
      {row.id && <OptionRecipeLine optionId={row.id} name={name} />}
    </View>
  );
}

function RowButton(props: { icon: IconComponent; label: string; onPress?: () => void }) {
  const theme = useThemeOnly();
  const { icon: Icon, onPress } = props;
  if (!onPress) return <View style={styles.button} />;
  return (
    <Press label={props.label} onPress={onPress} style={styles.button}>
      <Icon size={18} color={theme.textSub} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flex: 1, minWidth: 0 },
  price: { width: 104, paddingHorizontal: 10 },
  button: { width: 32, height: 44, alignItems: 'center', justifyContent: 'center' },
});
