/** The JSON of a refusal. */
export interface ApiErrorBody {
  error?: string;
  message?: string;
  reason?: string;
  detail?: Record<string, unknown>;
  details?: Record<string, unknown>;
  fields?: string[];
  units?: string[];
  [key: string]: unknown;
}

/** What became of a failed request, for those who decide whether to repeat it. */
export interface ErrorMarkers {
  /** Never left the device: repeating it cannot create a duplicate. */
  notSent?: true;
  /** No answer came back; the server may or may not have acted. */
  noAnswer?: true;
  /** Something else answered, such as a hotel's login page. */
  notFromApi?: true;
}

/** A request that did not succeed. Callers decide by `status`, the body's code and the markers, never by the text. */
export class ApiError extends Error implements ErrorMarkers {
  override name = 'ApiError';
  /** Missing when nobody answered. */
  readonly status: number | undefined;
  readonly body: ApiErrorBody | undefined;
  notSent?: true;
  noAnswer?: true;
  notFromApi?: true;

  constructor(message: string, status?: number, body?: ApiErrorBody) {
    super(message);
    this.status = status;
    this.body = body;
  }
}

/** An error whose message is already a text for the person at the screen. */
export class DisplayError extends Error {
  override name = 'DisplayError';
}
