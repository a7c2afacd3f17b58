/*
 * Shows one QR code as a sheet: `read` fetches the codes of the outlet, `find` picks the one that
 * is meant, and `menuAddress` turns its token into the link that is drawn, opened, sent and
 * printed. Changes go through `change`, which puts the answer of the server into `code`, so the
 * link follows without another read. `base` stays null until a read has succeeded, which is how
 * the sheet tells "could not load" (retry) from "there is no code" (create).
 */
import type { QrCode } from '@meradin/wire/tables/qrCodes';
import { useEffect, useRef, useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { apiUrl, opensForGuests } from '../../api/http/serverAddress';
import { deactivateQRCode, fetchQRCodes, rotateQRCode } from '../../api/tables/qrCodes';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TwoTapButton } from '../../kit/controls/TwoTapButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ReceiptQr } from '../../kit/media/ReceiptQr';
import { codeReachKey } from '../../kit/media/reachTexts';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Spinner } from '../../kit/motion/Spinner';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText } from '../../kit/text/Text';
import { secureUuidV4 } from '../../platform/random';
import { useCan } from '../../session/permissions/useCan';
import { menuAddress } from './menuAddress';
import { SendCode } from './SendCode';
import { usePrintSigns } from './usePrintSigns';

/**
 * Handed to both two-tap buttons, so replacing and switching off forget a first tap after the same
 * five seconds.
 */
const FORGETS_MS = 5_000;

/** A code to show, to print, to replace and to switch off. */
export function CodeSheet(props: {
  outletId: string;
  /** Whose it is. */
  name: string;
  /**
   * Gets the full list of the outlet on each read. Undefined is a normal answer and leads to the
   * state without a code.
   */
  find: (codes: readonly QrCode[]) => QrCode | undefined;
  /** Where there may be none yet. */
  create?: (eventId: string) => Promise<QrCode>;
  onClose: () => void;
}) {
  const t = useT();
  const printSigns = usePrintSigns();
  // Without this permission the sheet still shows, prints and sends a code, but offers no create,
  // replace or switch off.
  const mayChange = useCan('settings.tables.manage');
  const { outletId, name, create, onClose } = props;
  const [base, setBase] = useState<string | null>(null);
  const [code, setCode] = useState<QrCode | null>(null);
  const { busy, problem, attempt } = useAttempt({ failedKey: 'qrTables.failed' });
  /** Stays until the server has answered: pressing again after a lost answer changes nothing more. */
  const event = useRef(secureUuidV4());

  // Also the retry action. It throws on failure, so call it through `attempt`, which turns that
  // into `problem`.
  const read = async () => {
    const { codes, menu_url } = await fetchQRCodes(outletId);
    setCode(props.find(codes) ?? null);
    setBase(menu_url);
  };
  // `work` gets the event id and returns the code to show from then on, or null for none.
  const change = (work: (eventId: string) => Promise<QrCode | null>) =>
    attempt(async () => {
      // A throw here skips the next line, so another press sends the same id. After a success the
      // id is renewed, otherwise a second replacement would look like a repeat of the first.
      setCode(await work(event.current));
      event.current = secureUuidV4();
    });
  // A waiter's code is gone then, a table gets another one here.
  const switchOff = () =>
    void change(async () => {
      // The request comes first: if it fails, neither the closing nor the null is reached and the
      // code stays on screen.
      if (code) await deactivateQRCode(code.id);
      if (!create) onClose();
      return null;
    });
  // The ref keeps the `read` of the first render, so the effect loads once on mount. A later
  // change of `outletId` or `find` does not load again by itself.
  const first = useRef(() => attempt(read));
  useEffect(() => void first.current(), []);

  // Compares with null because an empty `menu_url` is still an answer: `menuAddress` drops blank
  // bases and falls back to the address of the API.
  const address = code && base !== null ? menuAddress(code.token, [base, `${apiUrl()}/m/qr`]) : null;
  // Waiters' own phones are in the shop, and can be made to trust its certificate.
  const reach = code?.mode === 'waiter' && address?.reach !== 'here' ? 'all' : (address?.reach ?? 'here');

  return (
    <ModalSheet
      title={t('qrTables.all')}
      subtitle={name}
      width={440}
      onClose={onClose}
      footer={
        address && opensForGuests(reach) ? (
          <PrimaryCta
            label={t('qrTables.print')}
            disabled={busy}
            onPress={() => printSigns([{ name, url: address.url }])}
            style={{ flex: 1 }}
          />
        ) : undefined
      }
    >
      <View style={styles.content}>
        {address ? (
          <>
            <View style={styles.code}>
              <ReceiptQr url={address.url} size={232} label={name} />
            </View>
            <SubText style={styles.hint}>{t(codeReachKey(reach) ?? 'qrTables.hint')}</SubText>
            <View style={styles.row}>
              <GhostButton
                icon={I.Eye}
                style={styles.half}
                onPress={() => void Linking.openURL(address.url).catch(() => undefined)}
              >
                {t('qrTables.look')}
              </GhostButton>
              {opensForGuests(reach) && <SendCode name={name} url={address.url} />}
            </View>
          </>
        ) : busy ? (
          <View style={styles.waiting}>
            <Spinner />
          </View>
        ) : base === null ? (
          <GhostButton onPress={() => void attempt(read)}>{t('common.retry')}</GhostButton>
        ) : (
          <>
            <SubText style={styles.hint}>{t(mayChange ? 'qrTables.none' : 'qrTables.noneAsk')}</SubText>
            {mayChange && create && (
              <PrimaryCta label={t('qrTables.create')} onPress={() => void change(create)} />
            )}
          </>
        )}
        <ProblemText style={styles.hint}>{problem}</ProblemText>
        {code && mayChange && (
          <View style={styles.row}>
            <TwoTapButton
              label={t('qrTables.replace')}
              confirm={t('qrTables.replaceSure')}
              forgetsAfterMs={FORGETS_MS}
              style={styles.half}
              disabled={busy}
              onConfirmed={() => void change((id) => rotateQRCode(id, code.id))}
            />
            <TwoTapButton
              danger
              label={t('qrTables.off')}
              confirm={t('qrTables.offSure')}
              forgetsAfterMs={FORGETS_MS}
              style={styles.half}
              disabled={busy}
              onConfirmed={switchOff}
            />
          </View>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16 },
  code: { alignSelf: 'center', borderRadius: 16, overflow: 'hidden' },
  hint: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
  waiting: { height: 232, alignItems: 'center', justifyContent: 'center' },
  row: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
});
