import { apiSend } from './http/client';
import { errorStatus, gotNoAnswer } from './http/errors';

export interface TranslationRequest {
  text: string;
  /** Locales such as "id-ID". */
  from: string;
  to: string[];
}

export interface Translations {
  /** By target locale; one may be missing. */
  translations: Record<string, string>;
}

export const translateText = (request: TranslationRequest): Promise<Translations> =>
  apiSend('POST', '/v1/translate', request);

let offered: Promise<boolean> | null = null;

/** Whether the server translates at all. Asked once: each question is a translation that counts. */
export function offersTranslation(): Promise<boolean> {
  offered ??= translateText({ text: '_', from: 'id-ID', to: ['en-US'] }).then(
    () => true,
    (error) => {
      if (gotNoAnswer(error)) offered = null;
      const status = errorStatus(error);
      return status !== 503 && status !== 404;
    },
  );
  return offered;
}
