/*
 * Passes a text on to the translation service named in the settings and answers with one
 * translation for each language asked for. The calls to the service happen in `prepare`, and the
 * handler just hands over what that has found.
 */
import { TranslateAnswer, TranslateRequest } from '@meradin/wire/catalog/translate';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';

const TIMEOUT_MS = 10_000;
/** Of a business: enough for a whole menu in an hour. */
const LIMIT = { burst: 300, burstSeconds: 3_600, forgivesNothing: true } as const;

/** Names in other languages, from the service that whoever runs the server has chosen. */
export const translateRoutes = resource('translate', (route) => {
  route.post(
    '/v1/translate',
    {
      who: { can: 'menu.item.edit' },
      body: TranslateRequest,
      answer: TranslateAnswer,
      // The setting is checked first, so a server without a service refuses before an attempt is
      // counted. One request counts once, however many languages it asks for. They run side by
      // side, and one that fails refuses the whole request.
      async prepare({ body, settings, countAttempt, tenantId }) {
        if (!settings.translateUrl) refuse(503, 'translate_not_offered');
        countAttempt(`translate ${tenantId}`, LIMIT);
        const found = await Promise.all(
          body.to.map(async (to) => [to, await translate(settings.translateUrl, body, to)] as const),
        );
        return Object.fromEntries(found);
      },
    },
    ({ ready }) => ({ translations: ready }),
  );
});

/**
 * The service is asked by language without region: 'zh-CN' becomes 'zh'.
 */
const languageOf = (locale: string) => locale.split('-', 1)[0];

async function translate(url: string, { text, from }: TranslateRequest, to: string): Promise<string> {
  try {
    const answer = await fetch(`${url}/translate`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ q: text, source: languageOf(from), target: languageOf(to), format: 'text' }),
      signal: AbortSignal.timeout(TIMEOUT_MS),
    });
    const { translatedText } = (await answer.json()) as { translatedText?: unknown };
    if (answer.ok && typeof translatedText === 'string') return translatedText;
  } catch (error) {
    console.warn('translate: the service gave no answer', (error as Error).message);
  }
  // Reached after an error status, an answer without a text, broken JSON or a timeout. It stands
  // outside the `try`, whose `catch` would swallow the refusal.
  return refuse(502, 'translate_failed');
}
