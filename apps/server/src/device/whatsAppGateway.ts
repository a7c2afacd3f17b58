import type { Message } from '../core/sender.ts';

const DOWN_MS = 60_000;
/** Said of a number that it doesn't know, which anybody can ask for: that mustn't shut it for all others. */
const REFUSED = [400, 404, 422];
/** Enough to read yes or no. */
const ANSWER_MAX = 10_000;
const NO = [false, 'false', 'error', 'failed', 'fail'];

/** Speaks with whatever service the shop has chosen, and keeps its key to itself. */
export class WhatsAppGateway {
  readonly host: string;
  readonly #url: URL;
  readonly #auth: string | undefined;
  readonly #body: string;
  #downUntil = 0;

  /** Throws where the settings can't be read, without quoting them: some services take the key in the address. */
  constructor(address: string, auth: string | undefined, body: string) {
    this.#url = new URL(address);
    if (!/^https?:$/.test(this.#url.protocol)) throw new Error('not the address of a service');
    this.host = this.#url.hostname;
    this.#auth = auth || undefined;
    this.#body = body;
    new Request(this.#url, { headers: this.#headers });
    if (this.#isJson) JSON.parse(this.#filled('1', 'a'));
  }

  get isDown(): boolean {
    return Date.now() < this.#downUntil;
  }

  /** Rejects with an error that has a `code`. */
  async send({ to, text }: Message, signal: AbortSignal): Promise<void> {
    const isTaken = await this.#takes(to, text, signal).catch((error) => {
      this.#downUntil = Date.now() + DOWN_MS;
      throw error;
    });
    if (!isTaken) throw failure('refused');
  }

  async #takes(to: string, text: string, signal: AbortSignal): Promise<boolean> {
    const response = await fetch(this.#url, {
      method: 'POST',
      headers: this.#headers,
      body: this.#filled(to, text),
      // Another address would get the key, too.
      redirect: 'manual',
      signal,
    });
    if (REFUSED.includes(response.status)) return false;
    if (!response.ok) throw failure(`HTTP ${response.status}`);
    return !saysNo(await beginningOf(response));
  }

  get #isJson(): boolean {
    return /^\s*[{[]\s*["{[]/.test(this.#body);
  }

  get #headers(): Record<string, string> {
    return {
      'Content-Type': this.#isJson ? 'application/json' : 'application/x-www-form-urlencoded',
      ...(this.#auth && { Authorization: this.#auth }),
    };
  }

  /** In one go: a text may have "{to}" in it. */
  #filled(to: string, text: string): string {
    const escaped = this.#isJson ? (value: string) => JSON.stringify(value).slice(1, -1) : encodeURIComponent;
    const values = { to: to.replace(/^\+/, ''), text };
    return this.#body.replace(/\{(to|text)\}/g, (_, name: 'to' | 'text') => escaped(values[name]));
  }
}

const failure = (code: string) => Object.assign(new Error(code), { code });

async function beginningOf({ body }: Response): Promise<string> {
  const read = new TextDecoder();
  let text = '';
  for await (const piece of body ?? []) {
    text += read.decode(piece, { stream: true });
    if (text.length > ANSWER_MAX) break;
  }
  return text;
}

/** Many services answer 200 to everything, and say in words that nothing was sent. */
function saysNo(text: string): boolean {
  try {
    const { status, success, sent, error } = JSON.parse(text) ?? {};
    return [status, success, sent].some((word) => NO.includes(word)) || Boolean(error);
  } catch {
    return false;
  }
}
