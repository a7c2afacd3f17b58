import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { TextField } from '../../../kit/form/TextField';
import { fmtIDR } from '../../../kit/format/money';
import { I, type IconComponent } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { SubText, Text } from '../../../kit/text/Text';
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
  /** Of the open item; none where it has only one. */
  sizes: readonly { id: string; label: string }[];
  onChange: (part: Partial<OptionRow>) => void;
  onUp?: () => void;
  onRemove?: () => void;
}) {
  const t = useEditorText();
  const { row, isLocked } = props;
  const mayReprice = useCan('menu.item.price_edit');
  const label = t('catalogItemEditor.modifiers.optionTpl', { n: props.at + 1 });
  const name = row.name.trim() || label;
  const theme = useThemeOnly();
  const { sizes } = props;
  const [showsSizes, showSizes] = useState(() => sizes.some(({ id }) => row.sizePrices[id]));
  const isPriced = Number(row.priceText) !== 0 || showsSizes;
  const hasDropOffs = moduleState(useTillOutlet(), 'titipan') === 'on';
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
      {sizes.length > 0 && isPriced && !showsSizes && (
        <Press
          label={t('catalogItemEditor.modifiers.bySizeTpl', { name })}
          onPress={() => showSizes(true)}
          style={styles.more}
        >
          <Text style={[styles.moreText, { color: theme.brandText }]}>
            {t('catalogItemEditor.modifiers.bySize')}
          </Text>
        </Press>
      )}
      {showsSizes &&
        sizes.map(({ id, label: size }) => {
          const text = row.sizePrices[id] ?? '';
          return (
            <View key={id} style={[styles.row, styles.below]}>
              <SubText style={styles.ready}>{size}</SubText>
              <PadAmountTile
                signed
                zeroOk
                title={t('catalogItemEditor.modifiers.priceTpl', { name: `${name}, ${size}` })}
                clearLabel={t('catalogItemEditor.modifiers.asUsual')}
                value={text}
                onChange={(next) => props.onChange({ sizePrices: { ...row.sizePrices, [id]: next } })}
                placeholder={
                  text === '' && Number(row.priceText)
                    ? fmtIDR(Number(row.priceText))
                    : t('catalogItemEditor.modifiers.freeBadge')
                }
                placeholderPlain
                disabled={isLocked || !mayReprice}
                style={styles.sizePrice}
              />
            </View>
          );
        })}
      {hasDropOffs && (
        <View style={[styles.row, styles.below]}>
          <SubText style={styles.ready}>{t('titipanItem.readyHours')}</SubText>
          <PadAmountTile
            mode="count"
            zeroOk
            max={720}
            unit={t('titipanItem.hours')}
            title={t('titipanItem.optionTpl', { name })}
            value={row.hoursText}
            onChange={(text) => props.onChange({ hoursText: Number(text) ? text : '' })}
            placeholder={t('titipanItem.asItem')}
            disabled={isLocked}
            style={styles.hours}
          />
        </View>
      )}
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
  below: { marginTop: 6 },
  ready: { flex: 1, fontSize: 14, lineHeight: 18 },
  hours: { width: 174, paddingHorizontal: 10 },
  more: { minHeight: 40, justifyContent: 'center', paddingHorizontal: 4 },
  moreText: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  /** In line with the price above it. */
  sizePrice: { width: 104, paddingHorizontal: 10, marginRight: 76 },
  button: { width: 32, height: 44, alignItems: 'center', justifyContent: 'center' },
});
