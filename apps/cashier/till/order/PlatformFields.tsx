import type { SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { padValue } from '../../kit/pad/padValue';
import { MutedText } from '../../kit/text/Text';
import { PLATFORM_NAME, type PlatformOrder, platformRefPrefix } from '../../order/salesPlatform';

export interface PlatformDraft {
  platform: SalesPlatform | null;
  order: PlatformOrder;
}

/** Which app the order came from, and what that says about it. */
export function PlatformFields(props: {
  draft: PlatformDraft;
  offered: readonly SalesPlatform[];
  /** Such an order stays where it came from. What the app says of it may still be put right. */
  isOnBill: boolean;
  onChange: (draft: PlatformDraft) => void;
}) {
  const t = useT();
  const { draft, isOnBill } = props;
  const { platform, order } = draft;
  const set = (part: Partial<PlatformOrder>) => props.onChange({ platform, order: { ...order, ...part } });
  return (
    <View style={styles.fields}>
      <View role="radiogroup" aria-label={t('ojol.from')} testID="platform-row" style={styles.chips}>
        {[null, ...props.offered].map((each) => (
          <SelectChip
            key={each}
            testID={`platform-${each ?? 'direct'}`}
            label={each ? PLATFORM_NAME[each] : t('ojol.direct')}
            selected={each === platform}
            disabled={isOnBill && each !== platform}
            onPress={() => isOnBill || props.onChange({ platform: each, order })}
          />
        ))}
      </View>
      {platform && (
        <>
          <View style={styles.pair}>
            <View style={styles.half}>
              <TextField
                purpose="reference"
                keyboardType="number-pad"
                prefix={platformRefPrefix(platform)}
                value={order.digits}
                onChangeText={(digits) => set({ digits })}
                maxLength={40}
                placeholder={t('ojol.number')}
                accessibilityLabel={t('ojol.number')}
              />
            </View>
            <View style={styles.half}>
              <PadAmountTile
                value={order.appTotal === null ? '' : String(order.appTotal)}
                onChange={(text) => set({ appTotal: padValue(text) })}
                title={t('ojol.appTotal')}
                placeholder={t('ojol.appTotal')}
                placeholderPlain
              />
            </View>
          </View>
          <MutedText style={styles.hint}>{t('ojol.appTotalHint')}</MutedText>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fields: { gap: 12, paddingBottom: 12 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pair: { flexDirection: 'row', gap: 8 },
  half: { flex: 1 },
  hint: { fontSize: 13, lineHeight: 18 },
});
