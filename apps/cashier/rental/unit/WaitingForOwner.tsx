import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { cancelRentalApproval } from '../../api/rental/rentalCorrections';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { Note } from '../../kit/settings/Note';
import { lookForAnswers } from './ownersAnswers';
import { questionText } from './questionText';

/** A request that the owner hasn't answered yet, and the way to take it back. */
export function WaitingForOwner({ question }: { question: RentalApproval }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const takeBack = useOneAtATime(async () => {
    setBusy(true);
    setError('');
    try {
      await cancelRentalApproval(question.id);
    } catch (failure) {
      setError(translateApiError(failure, t, 'rental.actionFailed'));
    } finally {
      // The owner may have been quicker, and then says so here.
      lookForAnswers();
      setBusy(false);
    }
  });
  return (
    <View style={styles.part}>
      {error !== '' && <Note tone="danger">{error}</Note>}
      <Note tone="gold">{questionText(question, t, locale)}</Note>
      <GhostButton testID="owner-take-back" disabled={isBusy} onPress={() => void takeBack()}>
        {t('rental.owner.cancel')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({ part: { gap: 8 } });
