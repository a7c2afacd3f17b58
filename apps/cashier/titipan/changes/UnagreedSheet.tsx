/*
 * Warns before work begins on an order whose estimate isn't approved. isUnagreed is the test for
 * it, and the sheet makes waiting its main button, with starting anyway beside it.
 */
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import type { Goods } from '../board/goods';
import { saidNumber, type Words } from '../board/goodsWords';

/**
 * An order without an estimate counts as agreed; of those with one, every state but "approved"
 * holds the work up.
 */
export const isUnagreed = ({ estimate }: Pick<Goods, 'estimate'>): boolean =>
  estimate !== undefined && estimate.state !== 'approved';

/** Somebody is about to begin before the customer has agreed to the price. */
export function UnagreedSheet(props: { goods: Goods; words: Words; onGo: () => void; onClose: () => void }) {
  const { goods, words, onGo, onClose } = props;
  const { t } = words;
  // The state becomes part of the text's key, so a new state needs a text of its own. The defaults
  // cover goods without an estimate.
  const { state = 'sent', total_minor = 0 } = goods.estimate ?? {};
  return (
    <ButtonSheet
      onClose={onClose}
      icon={I.AlertTri}
      iconTone="gold"
      title={t('titipanEstimate.unagreed')}
      subtitle={`${saidNumber(goods)} ${goods.customer_name}`}
      beside={
        <GhostButton
          onPress={() => {
            // Closes first, so that a sheet which onGo may open in the same place isn't shut
            // again.
            onClose();
            onGo();
          }}
        >
          {t('titipanEstimate.startAnyway')}
        </GhostButton>
      }
      label={t('titipanEstimate.wait')}
      onPress={onClose}
    >
      <Text>{t(`titipanEstimate.unagreed.${state}`, { amount: fmtIDR(total_minor) })}</Text>
    </ButtonSheet>
  );
}
