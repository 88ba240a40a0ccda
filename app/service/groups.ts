/** The groups of requests that the school service knows, each below a path of its own. */
export type ApiGroup =
  'auth' | 'business' | 'comment' | 'platform' | 'notification' | 'socialDashBoard';

/** Which generation of the school and feed groups the service speaks. */
export type ApiGeneration = 'g1' | 'g2';

export function basePath(group: ApiGroup, generation: ApiGeneration): string {
  switch (group) {
    case 'auth':
      return '/apis/platform/auth/';
    case 'platform':
      return '/apis/platform/';
    case 'notification':
      return '/apis/platform/notification/';
    case 'socialDashBoard':
      return `/apis/${generation}/feed/`;
    case 'business':
    case 'comment':
      return `/apis/${generation}/kids/`;
  }
}

/**
 * An identifier for a query or a body. An empty one would ask for something else than was meant, so
 * it is refused before anything is sent.
 */
export function known(identifier: string | undefined): string {
  if (!identifier) throw new Error('An identifier is missing');
  return identifier;
}

/**
 * A path with such identifiers in it: at`Students/${id}/Notes`. Nothing else may stand in the
 * braces: the slashes of a path would be encoded, too.
 */
export function at(parts: TemplateStringsArray, ...identifiers: (string | undefined)[]): string {
  return String.raw(parts, ...identifiers.map((one) => encodeURIComponent(known(one))));
}
