import { currentLang, type TextParams, type Translate, translate } from '../i18n/translate';
import { PrinterLinkError } from '../platform/printer/printerLinkTypes';

/**
 * A failure on the way to the paper. Its message is Indonesian whatever the till speaks: jobs keep it, and what
 * to advise is read off it.
 */
export class PrinterError extends Error {
  override name = 'PrinterError';

  constructor(key: string, params?: TextParams, options?: ErrorOptions) {
    super(translate(key, 'ID', params), options);
  }
}

/** This build has no way to such a printer. */
export class ErrUnsupported extends PrinterError {
  override name = 'ErrUnsupported';
}

/** The printer doesn't answer, or took nothing. */
export class ErrPrinterUnreachable extends PrinterError {
  override name = 'ErrPrinterUnreachable';
}

/** A part of the slip may be on paper, so nobody but a person may print it again. */
export class ErrPartialWrite extends Error {
  override name = 'ErrPartialWrite';

  constructor(cause?: unknown) {
    super('usb_write_partial', { cause });
  }
}

/** The printer took the whole slip and then said that its paper is used up. */
export class ErrNoPaper extends PrinterError {
  override name = 'ErrNoPaper';
}

/** A browser's failure, told in words that name the printer. */
export class ErrWebPrinter extends Error {
  override name = 'ErrWebPrinter';

  constructor(code: string, printerName: string, options?: ErrorOptions) {
    const key = code
      .replace(/^printer_/, '')
      .replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase());
    const lang = currentLang() ?? 'ID';
    const t: Translate = (textKey, params) => translate(textKey, lang, params);
    super(webPrinterText(t, `printer.web.${key}`, printerName), options);
  }
}

const webPrinterText = (t: Translate, key: string, name: string): string =>
  name.trim() ? t(key, { name: name.trim() }) : t(`${key}NoName`);

const CAUSES = [
  ['partial_print', /^usb_write_partial/],
  ['usb_permission', /^usb_permission/],
  ['usb_detached', /^usb_not_(found|connected)/],
  ['link_dropped', /^usb_write_failed/],
  ['no_answer', /^usb_open_failed/],
  [
    'bluetooth_off',
    /bluetooth_off|adapter is not enabled|bluetooth is not enabled|bluetooth (tidak aktif|mati|disabled|is off)/,
  ],
  [
    'no_answer',
    /gagal sambung|belum tersambung|tidak ada respons|tidak dapat dihubungi|tidak menjawab|time(d )?out|unreachable|not found|refused/,
  ],
  [
    'link_dropped',
    /mengirim data|broken pipe|socket|connection reset|reset by peer|disconnected|closed|(sambungan|koneksi)( ke printer)? putus/,
  ],
] as const;

export type PrinterErrorCause = (typeof CAUSES)[number][0] | 'other';

export function printerErrorCause(message: string): PrinterErrorCause {
  const lower = message.toLowerCase();
  return CAUSES.find(([, pattern]) => pattern.test(lower))?.[0] ?? 'other';
}

/** The words for whatever a link threw; `key` is what was tried. */
export function tellLinkError(cause: unknown, key: string, printerName = ''): Error {
  if (cause instanceof PrinterError) return cause;
  if (cause instanceof PrinterLinkError) {
    if (cause.code === 'bluetooth_denied') return new ErrPrinterUnreachable('printer.btPermission.denied');
    if (cause.code === 'bluetooth_ask_failed') {
      const reason = cause.cause instanceof Error ? cause.cause.message : '';
      return new ErrPrinterUnreachable('printer.btPermission.requestFailedTpl', { reason });
    }
    return new ErrWebPrinter(cause.code, printerName, { cause });
  }
  const reason = cause instanceof Error ? cause.message : String(cause ?? '');
  // Some reasons lead to advice as they are: Bluetooth is off, the cable is out.
  if (printerErrorCause(reason) !== 'other') return new Error(reason, { cause });
  return new ErrPrinterUnreachable(key, undefined, { cause });
}

/** Messages without a cause of their own, told in the till's language. */
const TOLD_AS_THEY_ARE = [
  'printer.error.noPrinter',
  'printer.error.noPaper',
  'printer.error.interrupted',
  'printer.error.failed',
  'printer.error.oldTicket',
  'printer.error.unsupported',
  'printer.error.noAddress',
  'printer.error.badPort',
];

/** What went wrong and what to do about it. */
export function printerProblemText(message: string, t: Translate): { title: string; advice: string } {
  const cause = printerErrorCause(message);
  const told = TOLD_AS_THEY_ARE.find((key) => translate(key, 'ID') === message);
  const advice = told
    ? t(told)
    : cause === 'other' && message.trim()
      ? message
      : t(`printerCard.cause.${cause}.advice`);
  return { title: t(`printerCard.cause.${cause}.title`), advice };
}

export function jobErrorLine(message: string, t: Translate): string {
  const { title, advice } = printerProblemText(message, t);
  return printerErrorCause(message) === 'other' ? advice : `${title}. ${advice}`;
}
