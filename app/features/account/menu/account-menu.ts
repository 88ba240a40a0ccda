/*
 * Works out what the account menu shows and carries out what it offers. AccountMenu keeps nothing
 * but the app: its getters derive name, subtitle, picture and entries from the session and the
 * current mode. Nearly everything hangs on area, which picks the subtitle, the places one can go
 * to and whether the password entry appears. Entries carry their own action, so a view can list
 * them without knowing what they do. Actions that change something write to storage or hand over
 * to the app, and leave no trace in this object.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { appModes, currentRole, isManager, isMediaStaff, ModeType } from '#session/roles.ts';
import { refreshArea } from '#shell/area.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';
import { changePicture } from '#ui/pictures/change-picture.ts';
import { askToSignOut } from './ask-to-sign-out';
import { sendFeedback } from './send-feedback';

/**
 * One row of the menu. The result of open is ignored by the rows, so it may be synchronous or
 * return a promise.
 */
export interface MenuEntry {
  icon: IconName;
  label: string;
  open: () => unknown;
}

/** What a member of staff sees of the own account, and does with it, in each of the areas. */
export class AccountMenu {
  constructor(private readonly app: App) {
    // With autoBind, methods can be handed on bare, as in open: this.changeRole or
    // onClick={menu.signOut}. With deep off, app stays the same object and is not made observable
    // in depth.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get area() {
    return appModes[this.app.mode].area;
  }

  get name() {
    return this.app.session.teacher.FullName;
  }

  /**
   * The area serves as the key into a small table: classic gives the user name, newer the role,
   * branch the tenant. Without a login user, classic and branch yield undefined and the line stays
   * blank.
   */
  get subtitle() {
    const { login, teacher } = this.app.session;
    const { UserName, TenantName } = login.User ?? {};
    return { classic: UserName, newer: teacher.Role?.RoleName, branch: TenantName }[this.area];
  }

  get picture() {
    return this.app.session.teacher.EmployeeAvatar;
  }

  /** What one can be in the branch area; nothing for those who only teach. */
  get branchMode(): number | undefined {
    const { teacher, login } = this.app.session;
    const role = currentRole(teacher, login);
    // Managers are tested first, so a role that passed both tests would get facilityManagement.
    if (isManager(role)) return ModeType.facilityManagement;
    return isMediaStaff(role) ? ModeType.mediaStaff : undefined;
  }

  /**
   * True throughout the branch area, whatever the role, so that the way back to teaching stays
   * open. Elsewhere it takes a role that has a branch mode to go to.
   */
  get mayChangeRole() {
    return this.area === 'branch' || this.branchMode !== undefined;
  }

  /** Where one works, and as what. */
  get workplace(): MenuEntry[] {
    const { session, navigator } = this.app;
    if (this.area === 'classic') {
      const school: MenuEntry = {
        icon: 'ic_more_app_info',
        label: t('Chọn trường'),
        open: () => navigator.open('/tenant'),
      };
      const role: MenuEntry = {
        icon: 'ic_facility_management',
        label: t('Chuyển vai trò Quản lý'),
        open: this.changeRole,
      };
      // The role entry leads out of the classic area into the branch area, hence its fixed label.
      return this.mayChangeRole ? [school, role] : [school];
    }
    const school: MenuEntry = {
      icon: 'ic_drawer_school_selection',
      label: session.login.User?.TenantName ?? '',
      open: () => navigator.open('/schoolSelection'),
    };
    // Built before the area is checked, so session.classroom is read in the branch area and with
    // an empty class list too.
    const classroom: MenuEntry = {
      icon: 'ic_drawer_class_selection',
      label: withClassTitle(session.classroom.ClassName),
      open: () => navigator.open('/classSelection'),
    };
    return this.area === 'newer' && session.classes.length > 0 ? [school, classroom] : [school];
  }

  get features(): MenuEntry[] {
    const { navigator, platform } = this.app;
    const password: MenuEntry = {
      icon: 'ic_more_change_password',
      label: t('Đổi mật khẩu'),
      open: () => navigator.open('/changePassword'),
    };
    // Six entries in the classic area, five in the others, where the empty array spreads to
    // nothing.
    return [
      ...(this.area === 'classic' ? [password] : []),
      {
        icon: 'ic_more_two_auth',
        label: t('Xác thực 2 bước'),
        open: () => platform.device.openOutside(platform.settings.links.identity),
      },
      {
        icon: 'ic_more_feed_back',
        label: t('Góp ý với nhà phát triển'),
        open: () => sendFeedback(this.app),
      },
      {
        icon: 'ic_more_app_info',
        label: t('Thông tin sản phẩm'),
        open: () => navigator.open('/appInfo'),
      },
      {
        icon: 'ic_more_video_storage_policy',
        label: t('videoStoragePolicy'),
        open: () => navigator.open('/videoStoragePolicy'),
      },
      { icon: 'ic_more_reset', label: t('Cập nhật dữ liệu'), open: this.refreshData },
    ];
  }

  async changePicture() {
    const { session } = this.app;
    const EmployeeAvatar = await changePicture(this.app, 'Employees', session.login.User?.TavoId);
    // Without a new picture the stored teacher stays as it is.
    if (!EmployeeAvatar) return;
    // The entry is written whole: the spread keeps the other fields, and EmployeeAvatar comes
    // after it so that the new value wins.
    session.storage.write('cacheTeacherInfo', { ...session.teacher, EmployeeAvatar });
  }

  /** From the branch area to that of a teacher, and back. */
  changeRole() {
    const { analytics, storage } = this.app;
    analytics.log('Khác', 'Tài khoản', 'Đổi vai trò');
    // Outside the branch area branchMode can be undefined, so views offer this action only where
    // mayChangeRole holds. The mode has to be written before openHome, which would otherwise open
    // while the old one is still stored.
    storage.write('modeType', this.area === 'branch' ? ModeType.teacher : this.branchMode);
    this.app.openHome();
  }

  async refreshData() {
    this.app.analytics.log('Khác', 'Tài khoản', 'Cập nhật dữ liệu');
    await refreshArea(this.app);
  }

  async signOut() {
    // A question closed without an answer gives undefined, which counts as no.
    if (await askToSignOut(this.app.layers, this.area)) await this.app.signOut();
  }
}
