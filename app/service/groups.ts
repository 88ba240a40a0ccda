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
 * A path with identifiers in it: at`Students/${id}/Notes`. An empty identifier would ask for
 * something else than was meant, so it is refused before anything is sent.
 */
export function at(parts: TemplateStringsArray, ...identifiers: (string | undefined)[]): string {
  return parts.reduce((path, part, index) => {
    const identifier = identifiers[index - 1];
    if (!identifier) throw new Error(`No identifier for ${parts.join('…')}`);
    return path + encodeURIComponent(identifier) + part;
  });
}
