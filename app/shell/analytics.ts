import type { AnalyticsSink } from '#platform/analytics.ts';
import { EmployeeRoleKind } from '#session/records.ts';
import type { Session } from '#session/session.ts';
import { stripVietnameseAccents } from '#text/names.ts';

/** Reports what the user does. Never fails, and nobody waits for it. */
export class Analytics {
  constructor(
    private readonly session: Session,
    private readonly sink: AnalyticsSink,
  ) {}

  /** A feature's group and name, what was done, and one more value where it says something. */
  log(group: string, feature: string, action: string, extra?: string | number) {
    const parameters = {
      p_tavo_version: 'R6',
      a_feature_group: group,
      a_feature: feature,
      a_action_name: action,
    };
    try {
      this.#tellUser();
      this.sink.logEvent(
        eventName(group, feature),
        extra === undefined ? parameters : { ...parameters, a_metainfo: extra },
      );
    } catch (error) {
      console.debug('No analytics event:', error);
    }
  }

  #tellUser() {
    const { User: user } = this.session.login;
    if (!user) return;
    const isPrincipal = user.Roles?.[0]?.DictionaryKey === EmployeeRoleKind.principal;
    if (user.TavoId) this.sink.setUserId(user.TavoId);
    this.sink.setUserProperties({
      u_id: user.TavoId,
      u_name: maskName(user.FullName),
      u_type: isPrincipal ? 'Quản lý cơ sở' : 'Giáo viên',
      c_id: user.TenantId,
      c_name: maskName(user.TenantName),
      c_type: 'Trường tư thục',
      c_group: 'Mầm non',
    });
  }
}

/** "Nuôi dạy trẻ" and "Điểm danh" give NuoiDayTre_DiemDanh. */
function eventName(group: string, feature: string): string {
  return stripVietnameseAccents(`${group} _ ${feature}`)
    .split(' ')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase())
    .join('');
}

function maskName(name?: string): string | undefined {
  return name ? name.replace(/[^ ]*$/, '***') : name;
}
