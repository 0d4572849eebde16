/*
 * Shows the user's account data as rows that lead to the pages for changing them. The outer page
 * renders the rows only once the user record in the store is complete enough, and loads it
 * otherwise. The inner component then reads that record from the store and runs its own queries
 * for the schools and the pending applications. The two queries share one line for failure and
 * retry, so the rest of the page stays usable when they fail.
 */
import { type ReactNode, useEffect } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import {
  Avatar,
  combineQueries,
  FailedLine,
  Header,
  HeaderText,
  PageContainer,
  QueryView,
  Rows,
  SettingItem,
  StateTag,
  Title,
  useQuery,
} from '#/components';
import { EventCode } from '#/domain/records';
import type { SchoolPlace } from '#/domain/school';
import { toast_info } from '#/feedback/toast';
import { prepareFieldKeys } from '#/flows/fieldKeys';
import { queryUserSchoolInfo } from '#/flows/schools';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { useHasReadingPassword } from './useHasReadingPassword';

/**
 * Titles are found by number. Items 0 to 5 belong to the entries of `rows` by their position,
 * while 6 (schools) and 7 (level) are passed directly, so a row inserted in the middle would shift
 * the titles after it.
 */
const name = (item: number) => t(`mine:sub_page.user_edit.content.items.${item}.title`);
/**
 * The whole school record travels as a route parameter, which gives the opened page something to
 * show before its own query has answered.
 */
const openSchool = (school: SchoolPlace) =>
  push('userEditSchool', {
    school,
    title: t('mine:sub_page.user_edit.handle_enter_school_set.title', { school_name: school.schoolName }),
  });
const applySchool = () =>
  push('userApplySchool', { title: t('mine:sub_page.user_edit.handle_enter_join_school.title') });

/** The data of the user's account, with links to change them. */
export default function UserEditPage() {
  // After the sign-in, only the user's id is known, but not yet whether they have a phone.
  const isLoaded = useSelector(({ auth }: RootState) => Boolean(auth.user.id) && auth.user.mobile !== undefined);
  // Only an `undefined` phone counts as not loaded; an empty string is a known answer, namely that
  // there is none. When no request is running and the record is still incomplete, the view below
  // counts this as a failure and offers the retry.
  const { busy, retry } = useQuery(() => dispatchAsync(AuthActions.getUserInfo()), { isLoaded });
  return (
    <PageContainer>
      <Header title={t('mine:sub_page.user_edit.header.title')} />
      {isLoaded ? <Account /> : <QueryView busy={busy} failed={!busy} retry={retry} />}
    </PageContainer>
  );
}

/** Reloads when a school has answered an application. */
const RELOAD_ON_ANSWER = { staleOn: [EventCode.schoolAnswered] };

function Account() {
  const {
    userId,
    avatar,
    nickname,
    mobile = '',
    email,
    fileCapacity,
  } = useSelector(({ auth }: RootState) => auth.user);
  // `isSet` is undefined while the state is not known, for instance after a failed request. The
  // row then shows an empty text instead of claiming that no reading password is set.
  const { isSet } = useHasReadingPassword();
  const schools = useQuery(queryUserSchoolInfo, userId ? { userId } : undefined, RELOAD_ON_ANSWER);
  const applications = useQuery(QMApi.queryUserApplyIngSchool, userId ? { userId } : undefined, RELOAD_ON_ANSWER);
  // Until the schools have loaded this set is empty, so every application is listed as pending for
  // that time.
  const joined = new Set(schools.data?.map(({ schoolId }) => schoolId));
  // Drops applications for schools that the user already belongs to. With schools 1 and 2 joined
  // and applications for 2 and 3, only 3 stays pending, so no school appears twice.
  const pending = applications.data?.filter(({ schoolId }) => !joined.has(schoolId)) ?? [];
  const { failed, retry } = combineQueries(schools, applications);
  // Passed directly as the effect, so `prepareFieldKeys` must return either nothing or a cleanup
  // function.
  useEffect(prepareFieldKeys, []);

  // A phone that consists of spaces counts as none.
  const hasPhone = mobile.trim() !== '';
  // `hasPhone` picks the route and the title together, through the keys `is_exist.true` and
  // `is_exist.false`, so the two can't disagree.
  const editMobile = () =>
    push(hasPhone ? 'userEditMobile' : 'userBindPhone', {
      title: t(`mine:sub_page.user_edit.handle_enter_mobile_update.is_exist.${hasPhone}`),
    });
  // Without a phone this only explains the refusal, because the code that confirms a new address
  // is sent to the phone.
  const editEmail = () => {
    if (!hasPhone) return toast_info(t('mine:sub_page.user_edit.handle_enter_email_update.toast'));
    push('userEditEmail', { title: t('mine:sub_page.user_edit.handle_enter_email_update.title') });
  };
  // The order matters, because each index selects a title: 0 avatar, 1 nickname, 2 phone, 3
  // e-mail, 4 login password, 5 reading password.
  const rows: { extra?: ReactNode; onPress: () => void }[] = [
    {
      extra: <Avatar avatar={avatar} style={styles.beforeArrow} />,
      onPress: () => push('userEditAvatar', { title: t('mine:sub_page.user_edit.handle_enter_avatar_update.title') }),
    },
    {
      extra: nickname,
      onPress: () =>
        push('userEditNickName', { title: t('mine:sub_page.user_edit.handle_enter_nickname_update.title') }),
    },
    {
      extra: hasPhone ? (
        mobile
      ) : (
        <Title title={t('mine:sub_page.user_edit.content.items.2.extra')} style={styles.link} />
      ),
      onPress: editMobile,
    },
    { extra: email, onPress: editEmail },
    {
      extra: t('mine:sub_page.user_edit.content.items.4.extra'),
      onPress: () =>
        push('userEditPassword', { title: t('mine:sub_page.user_edit.handle_enter_password_update.title') }),
    },
    {
      extra: isSet === undefined ? '' : t(`mine:sub_page.user_edit.content.items.5.extra.is_set.${isSet}`),
      onPress: () =>
        push('userEditDocumentPassword', { title: t('mine:sub_page.user_edit.handle_enter_doc_pw_update.title') }),
    },
  ];
  const levelTitle = t('mine:sub_page.user_edit.handle_enter_user_level.title');

  // A school without a department shows just its name, as `filter(Boolean)` removes the missing
  // part before the join. Pending schools have neither an arrow nor a press handler, since there
  // is no place yet that could be edited. The failure line comes after whatever did load.
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <Rows>
        {rows.map(({ extra, onPress }, item) => (
          <SettingItem key={name(item)} title={name(item)} isBold={false} extra={extra} onPress={onPress} />
        ))}
      </Rows>
      <Rows>
        <SettingItem
          title={name(6)}
          arrow={false}
          extra={<HeaderText text={t('mine:sub_page.user_edit.content.items.6.extra')} onPress={applySchool} />}
        />
        {schools.data?.map((school) => (
          <SettingItem
            key={school.id ?? school.schoolId}
            title={[school.schoolName, school.departmentName].filter(Boolean).join(' · ')}
            isBold={false}
            onPress={() => openSchool(school)}
          />
        ))}
        {pending.map(({ schoolId, schoolName }) => (
          <SettingItem
            key={schoolId}
            title={schoolName}
            isBold={false}
            arrow={false}
            extra={<StateTag text="待审核" color={colors.ORANGE} />}
          />
        ))}
        {failed && <FailedLine onRetry={retry} />}
      </Rows>
      <Rows>
        <SettingItem
          title={name(7)}
          isBold={false}
          extra={fileCapacity?.caseName}
          onPress={() => push('userLevelInfo', { title: levelTitle })}
        />
      </Rows>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  beforeArrow: { marginRight: 10 },
  link: { marginRight: 10, color: colors.BLUE },
});
