/*
 * Collects one reason and declines all the given requests with it. Ready-made reasons and the text
 * field write to the same state, and the button stays disabled until there is a request and a long
 * enough reason. A failure leaves the form open with its text, so the same tap can be tried again.
 */
import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { TEXT_LIMITS } from '../i18n/textLimits';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SelectChip } from '../kit/controls/SelectChip';
import { TextField } from '../kit/form/TextField';
import { useAttempt } from '../kit/load/useAttempt';
import { ProblemText } from '../kit/text/ProblemText';
import { SubText } from '../kit/text/Text';
import { isFood } from './replies';
import { declineManySiteRequests, useSiteRequests } from './siteRequestStore';

/**
 * Counted without the spaces around the text: " no " has 2 and keeps the button disabled, "out"
 * has 3 and passes.
 */
const SHORTEST = 3;

/** Says no, with a reason that the guests read. */
export function DeclineForm({
  requests,
  onCancel,
}: {
  requests: readonly SiteRequest[];
  /**
   * Called after a successful decline too, so it has to close the form and not undo anything.
   */
  onCancel: () => void;
}) {
  const t = useT();
  const { declineReasons } = useSiteRequests();
  // A chip looks selected only while the text equals it exactly; one more typed letter clears it.
  // Typed text is cut by code points, so an emoji at the limit isn't split in half.
  const [reason, setReason] = useState('');
  const { busy, problem, attempt } = useAttempt();

  const decline = () =>
    attempt(async () => {
      await declineManySiteRequests(requests, reason);
      // Reached only if the decline didn't throw.
      onCancel();
    });
  // Food alone has its own wording for one or several. As soon as one request isn't food, the
  // label is the plain word, with the number behind it from two on.
  return (
    <View style={styles.form}>
      <SubText style={styles.label}>{t('siteRequests.reasonLabel')}</SubText>
      {declineReasons.length > 0 && (
        <View style={styles.chips}>
          {declineReasons.map((each) => (
            <SelectChip key={each} label={each} selected={reason === each} onPress={() => setReason(each)} />
          ))}
        </View>
      )}
      <TextField
        value={reason}
        onChangeText={(text) => setReason([...text].slice(0, TEXT_LIMITS.siteRequestReason).join(''))}
        placeholder={t('siteRequests.reasonPlaceholder')}
        accessibilityLabel={t('siteRequests.reasonLabel')}
      />
      <ProblemText style={styles.label}>{problem}</ProblemText>
      <View style={styles.buttons}>
        <GhostButton style={styles.button} disabled={busy} onPress={onCancel}>
          {t('common.back')}
        </GhostButton>
        <PrimaryCta
          tone="danger"
          label={
            !requests.every(isFood)
              ? [t('siteRequests.decline'), requests.length > 1 && requests.length].filter(Boolean).join(' ')
              : requests.length === 1
                ? t('siteRequests.declineOne')
                : t('siteRequests.declineSelected', { count: requests.length })
          }
          disabled={requests.length === 0 || reason.trim().length < SHORTEST}
          busy={busy}
          onPress={() => void decline()}
          style={styles.main}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 12 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flexGrow: 1, minHeight: 52 },
  main: { flexGrow: 3 },
});
