/**
 * What whoever runs the server connects it to, each as it stands in the environment. They aren't among the `Settings`,
 * which anybody may read: some are secrets, and only the file that speaks to the service keeps them.
 */
export interface ConnectionSettings {
  midtransKey?: string | undefined;
  printers?: string | undefined;
  smtpUrl?: string | undefined;
  mailFrom?: string | undefined;
  whatsAppUrl?: string | undefined;
  whatsAppAuth?: string | undefined;
  whatsAppBody?: string | undefined;
}

/** Something outside that the server works with. With a setting that can't be read it is off, and says so. */
export interface Connection {
  /** What the start says of it, a sentence each: whom it reaches, or why not. Never a secret. */
  tell(): readonly string[] | Promise<readonly string[]>;
  /** What it does for one business, as in "QRIS by Midtrans, with real money", where that differs between them. */
  tellOf?(tenantId: string): string | undefined;
}

export interface Entry {
  /** The business for which it holds; without one, whoever the connection itself chooses. */
  business: string | undefined;
  value: string;
}

/** A setting such as `VALUE` or `ID=VALUE`, several with commas. */
export const entriesOf = (setting: string): Entry[] =>
  setting
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)
    .map((part) => {
      const [, business, value] = /^([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})\s*=\s*(.*)$/i.exec(part) ?? [];
      return { business: business?.toLowerCase(), value: value ?? part };
    });
