/*
 * Draws one stamp card as a row: how many stamps are filled, what the reward is and until when the
 * stamps are good. A ready card shows the children passed in, any other one its dots, if they are
 * few enough.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { StampCard } from '@meradin/wire/packs/stampCards';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PaidAheadRow } from '../customers/book/PaidAheadRow';
import { useLocale, useT } from '../i18n/I18nProvider';
import { MutedText } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { lastStampDay, packageDay } from './packageDay';

/**
 * A card of exactly 12 still gets dots; from 13 on the figure alone has to do.
 */
const MOST_DOTS = 12;

/** A customer's stamps. A full card has its button in the place of the dots. */
export function StampRow({ card, children }: { card: StampCard; children?: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { program, status, balance, expires_at } = card;
  const of = program.stamps_required;
  const reward = program.name || t('stamp.freeService');
  const cap = program.reward_cap_minor;
  // Without a cap the reward stands alone; a cap is named along with it.
  const what = cap > 0 ? t('stamp.rewardCap', { reward, cap: formatIDR(cap) }) : reward;
  const about = status.ready ? what : t('stamp.left', { n: status.left, what });
  // Falsy without an expiry, and then the line with the date is left out.
  const until =
    expires_at && t('paketSesi.lot.until', { date: packageDay(lastStampDay(expires_at), locale) });
  // A negative balance is shown as it is and marked urgent: at -2 the figure reads -2, not the
  // filled count. With 10 stamps required and 4 filled, dots 0 to 3 are coloured and dot 9, the
  // last, bears the star until it is filled itself.
  return (
    <PaidAheadRow
      figure={balance < 0 ? balance : status.filled}
      unit={t('paketSesi.ofTpl', { of })}
      title={t('stamp.title')}
      about={until ? `${until}\n${about}` : about}
      isUrgent={balance < 0}
    >
      {status.ready
        ? children
        : of <= MOST_DOTS && (
            <View style={styles.dots}>
              {Array.from({ length: of }, (_, at) => (
                <View
                  // biome-ignore lint/suspicious/noArrayIndexKey: they have no other name
                  key={at}
                  style={[
                    styles.dot,
                    at < status.filled
                      ? { backgroundColor: theme.chosen, borderColor: theme.chosen }
                      : { borderColor: theme.chipBorder },
                  ]}
                >
                  {at === of - 1 && at >= status.filled && <MutedText style={styles.star}>★</MutedText>}
                </View>
              ))}
            </View>
          )}
    </PaidAheadRow>
  );
}

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', flexWrap: 'wrap', gap: 5 },
  star: { fontSize: 10, lineHeight: 13 },
  dot: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
