import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Sheet } from '../../kit/sheet/Sheet';
import { useStore } from '../../platform/createStore';
import { SavedPane } from './SavedPane';
import { savedDropOff } from './saveDropOff';

/** On a phone, the order that was just taken in lies over the menu until the next customer. */
export function SavedSheet() {
  const t = useT();
  const { height } = useWindowDimensions();
  const saved = useStore(savedDropOff);
  return (
    <Sheet open={saved !== null} onClose={() => savedDropOff.set(null)} label={t('titipanPrinted.saved')}>
      <View style={[styles.pane, { height: height * 0.84 }]}>
        {saved && <SavedPane key={saved.row.order_id} saved={saved} />}
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({ pane: { flexShrink: 1, paddingHorizontal: 16, paddingBottom: 12 } });
