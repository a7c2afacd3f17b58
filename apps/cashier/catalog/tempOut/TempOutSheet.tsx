/*
 * Lets the till mark a product as sold out, with a reason if somebody wants to give one, and says
 * beforehand when it will be back. The chosen reason is held as a key and becomes text only on the
 * press, when it goes to submitTempOut with the product's id. The queued flag that comes back is
 * handed to onDone, and the parent decides what to close and to say. Meanwhile useAttempt supplies
 * the busy state and the problem shown under the chips.
 */
import { tempOutDefaultUntil } from '@meradin/domain/catalog/tempOut';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { dateNow } from '../../api/http/serverClock';
import { peekCachedOutlets } from '../../api/outlet/outlets';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, Text } from '../../kit/text/Text';
import type { CatalogProduct } from '../catalogProduct';
import { ProductPicture } from '../ProductPicture';
import { submitTempOut } from '../submitTempOut';
import { backOnSale } from './backOnSale';

/**
 * Each entry is the end of a translation key, so 'stock' is looked up as tempOut.reason.stock. A
 * new entry needs a text under that key.
 */
const REASONS = ['stock', 'machine', 'spoiled', 'other'];
const SHOP_REASONS = ['retail.stock', 'retail.damaged', 'retail.notArrived', 'retail.other'];

/** Guests are waiting: the button needs no reason. */
export function TempOutSheet(props: {
  product: CatalogProduct;
  onClose: () => void;
  onDone: (queued: boolean) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const outlet = useTillOutlet();
  const { busy, problem, attempt } = useAttempt({ failedKey: 'tempOut.failed' });
  // Empty stands for no reason. A tap on the chosen chip comes back to it, so a choice can be
  // undone.
  const [reason, setReason] = useState('');
  const { product } = props;
  // While the outlet is unknown, the comparison fails and the general reasons are offered.
  const reasons = outlet?.vertical === 'retail' ? SHOP_REASONS : REASONS;
  const mark = () =>
    attempt(async () => {
      // With nothing chosen the empty string passes through untranslated, and submitTempOut turns
      // it into no reason at all. Otherwise the text goes along in the language of the screen, not
      // as a key.
      const text = reason && t(`tempOut.reason.${reason}`);
      // If the write throws, onDone isn't reached, so the parent isn't told of a mark that was not
      // made.
      props.onDone((await submitTempOut('mark', product.id, text)).queued);
    });
  // Outlets that are not in the cache count as none, and the line that names this outlet is then
  // left out.
  const hasOthers = (peekCachedOutlets() ?? []).length > 1;
  // Only for show: submitTempOut works out the time again on the press, by the same function. Both
  // places must keep using it, or the sheet promises another time than is sent.
  const back = t('tempOut.backTpl', {
    when: backOnSale(t, tempOutDefaultUntil(dateNow(), outlet), locale),
  });
  return (
    <ButtonSheet
      title={product.name}
      lead={<ProductPicture product={product} kind="low" cutOut={false} style={styles.picture} />}
      subtitle={[hasOthers && t('tempOut.hereTpl', { outlet: outlet?.name ?? '' }), back]
        .filter(Boolean)
        .join(' ')}
      busy={busy}
      onClose={props.onClose}
      testID="mark-out"
      label={t('tempOut.mark')}
      onPress={mark}
    >
      <View style={styles.reasons}>
        <Text style={styles.label}>
          {t('tempOut.reasonLabel')}
          <MutedText style={styles.optional}>
            {'  '}
            {t('tempOut.optional')}
          </MutedText>
        </Text>
        <View style={styles.chips}>
          {reasons.map((key) => (
            <SelectChip
              key={key}
              label={t(`tempOut.reason.${key}`)}
              selected={key === reason}
              onPress={() => setReason(key === reason ? '' : key)}
            />
          ))}
        </View>
        <ProblemText>{problem}</ProblemText>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  picture: { width: 56, height: 56, borderRadius: 12 },
  reasons: { gap: 10 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  optional: { fontSize: 13, fontWeight: '400' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
