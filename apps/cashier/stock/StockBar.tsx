import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useStore } from '../platform/createStore';
import { StockWays } from './StockWays';
import { openStockPlace, stockPlace } from './stockPlace';

/** The top bar of the tablet: where one is, and the other places of the stock. */
export function StockBar() {
  const t = useT();
  const place = useStore(stockPlace);
  if (place !== 'shelf') {
    return (
      <>
        <Press label={t('common.back')} onPress={() => openStockPlace('shelf')} style={styles.back}>
          <I.ArrowL />
        </Press>
        <Text role="heading" numberOfLines={1} style={styles.place}>
          {t(`stock.place.${place}`)}
        </Text>
      </>
    );
  }
  return (
    <>
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {t('stock.title')}
      </Text>
      <StockWays />
    </>
  );
}

const styles = StyleSheet.create({
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  place: { flexShrink: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
  title: { flexShrink: 0, paddingHorizontal: 8, fontSize: 18, lineHeight: 22, fontWeight: '700' },
});
