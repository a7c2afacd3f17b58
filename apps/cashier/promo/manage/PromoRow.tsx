/*
 * Draws one offer with its name, a line about it, its count of uses and a switch. The switch
 * writes through setPromotionActive, and until the answer comes wanted holds the position that was
 * asked for, in place of what the promotion says. A success brings a toast with a way back, a
 * failure one with the reason. The switch of an offer whose time is over writes nothing: it opens
 * the offer, as a press on the row does.
 */
import type { Promotion } from '@meradin/wire/promo/promotions';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { setPromotionActive } from '../../api/promo/promotions';
import { useT } from '../../i18n/I18nProvider';
import { IOSSwitch } from '../../kit/controls/IOSSwitch';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { promoBucketOf } from './promoGroups';

/** So few uses are left that the owner should hear of it. */
const FEW = 5;

/** An offer as the list has it. The switch stands beside what opens it. */
export const PromoRow = memo(function PromoRow(props: {
  promotion: Promotion;
  name: string;
  /**
   * An empty text shows no second line. Where few uses are left, that notice takes its place, but
   * the label still has this text.
   */
  about: string;
  isOpen: boolean;
  /**
   * It gets the promotion, so one handler can serve all rows; memo skips a row only while this
   * stays the same function.
   */
  onPress: (promotion: Promotion) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const { promotion, name, isOpen } = props;
  // Null while no write is on its way.
  const [wanted, setWanted] = useState<boolean | null>(null);
  const { use_count, usage_limit_total: most } = promotion;
  // Null without a limit. Of 20 uses with 17 gone 3 are left, few enough to show; a count above
  // the limit gives 0.
  const left = most ? Math.max(0, most - use_count) : null;
  // isUndo keeps the toast of an undo from offering another one.
  const turn = async (isOn: boolean, isUndo = false) => {
    if (wanted !== null) return;
    setWanted(isOn);
    try {
      await setPromotionActive(promotion.id, isOn);
      toast.show(t(isOn ? 'promoManage.onTpl' : 'promoManage.offTpl', { name }), {
        tone: 'success',
        ...(!isUndo && { action: { label: t('order.undo'), onPress: () => void turn(!isOn, true) } }),
      });
    } catch (error) {
      toast.show(translateApiError(error, t, 'presetEditor.failed'), { tone: 'danger', wrap: true });
    }
    // This is reached after a failure too, as the catch doesn't throw again: the switch then goes
    // back to what the promotion says.
    setWanted(null);
  };
  // archived_at is blanked so that an offer that was switched off is still judged by its time. The
  // clock is read while drawing, so nothing here redraws the row at the moment its offer ends.
  const hasPassed = promoBucketOf({ ...promotion, archived_at: null }, clockNow()) === 'ended';
  // An offer past its time shows as off even where nobody has archived it.
  const isOn = wanted ?? (promotion.archived_at === null && !hasPassed);
  return (
    <View
      style={[
        styles.row,
        { backgroundColor: theme.surface, borderColor: isOpen ? theme.chosen : theme.surface },
      ]}
    >
      <Press
        label={[name, props.about].filter(Boolean).join(', ')}
        selected={isOpen}
        onPress={() => props.onPress(promotion)}
        style={styles.main}
      >
        <View style={styles.texts}>
          <Text numberOfLines={2} style={[styles.name, !isOn && { color: theme.textMuted }]}>
            {name}
          </Text>
          {left !== null && left <= FEW ? (
            <Text numberOfLines={1} style={[styles.about, styles.few, { color: theme.tonesGold.fg }]}>
              {t('promoManage.leftTpl', { left, most: most ?? 0 })}
            </Text>
          ) : (
            props.about !== '' && (
              <SubText numberOfLines={2} style={styles.about}>
                {props.about}
              </SubText>
            )
          )}
        </View>
        <View style={styles.uses}>
          <Text style={styles.count}>{use_count}</Text>
          <SubText style={styles.about}>{t('promoManage.used')}</SubText>
        </View>
      </Press>
      <View style={styles.switch}>
        <IOSSwitch
          size="sm"
          value={isOn}
          disabled={wanted !== null}
          // No switch brings back a day: it stands in the offer.
          onValueChange={(on) => (hasPassed ? props.onPress(promotion) : void turn(on))}
          accessibilityLabel={t('promoManage.switchTpl', { name })}
        />
      </View>
    </View>
  );
});

/**
 * The border is there in both states and only changes its colour, so opening a row doesn't shift
 * its texts.
 */
const styles = StyleSheet.create({
  row: { minHeight: 72, flexDirection: 'row', marginBottom: 8, borderWidth: 1.5, borderRadius: 16 },
  main: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingLeft: 16,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18 },
  few: { fontWeight: '700' },
  uses: { alignItems: 'flex-end' },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  switch: { width: 74, alignItems: 'center', justifyContent: 'center' },
});
