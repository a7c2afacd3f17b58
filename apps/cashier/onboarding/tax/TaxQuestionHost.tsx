import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { AnimatedModalCard } from '../../kit/modal/AnimatedModalCard';
import { AppModal } from '../../kit/modal/AppModal';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';
import {
  closeTaxQuestion,
  endTaxQuestionDue,
  isTaxQuestionDue,
  openTaxQuestion,
  useTaxQuestionOpen,
} from '../../shell/taxQuestion';
import { TaxQuestion } from './TaxQuestion';

/** Draws the question about taxes once somebody asks for it, and for a new owner by itself. */
export function TaxQuestionHost() {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const window = useWindowDimensions();
  const outlet = useTillOutlet();
  const mayAnswer = useCan('settings.tax.edit');
  const { staffId } = useSession().session;
  const isOpen = useTaxQuestionOpen();
  const isUnanswered = outlet?.tax_confirmed_at === null;
  useEffect(() => {
    if (isUnanswered && mayAnswer && isTaxQuestionDue(staffId)) openTaxQuestion();
  }, [isUnanswered, mayAnswer, staffId]);
  // The next person at this till hasn't asked for it.
  useEffect(() => closeTaxQuestion, []);

  if (!isOpen || !outlet || !mayAnswer) return null;
  const label = t('taxQuestion.name');
  const close = () => {
    endTaxQuestionDue();
    closeTaxQuestion();
  };
  if (isPhone) {
    return (
      <PhonePage open isBare title={label} onClose={close}>
        <TaxQuestion outlet={outlet} onClose={close} />
      </PhonePage>
    );
  }
  return (
    <AppModal visible label={label} onRequestClose={close}>
      <AnimatedModalCard>
        <View
          style={[
            styles.card,
            { maxHeight: window.height - 48 },
            { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow },
          ]}
        >
          <TaxQuestion outlet={outlet} onClose={close} />
        </View>
      </AnimatedModalCard>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  card: { width: 520, borderRadius: 24, overflow: 'hidden' },
});
