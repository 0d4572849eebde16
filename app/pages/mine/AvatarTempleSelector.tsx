/*
 * Shows a row of round pictures that scrolls sideways and reports the id of the one pressed. It
 * keeps no state: the marked picture follows currentAvatar, so a press becomes visible only when
 * the parent passes the new id back.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Avatar, CustomPressable, Title } from '#/components';
import { t } from '#/i18n/t';

type AvatarTempleSelectorProps = {
  /** ids of the pictures' files */
  templateData: string[];
  /**
   * Compared with the ids in templateData as they are, so a path such as /cloud/file_access/7
   * would match none of them and no picture would be marked.
   */
  currentAvatar: string;
  onSelectAvatar: (file_id: string) => void;
};

/** Ready-made pictures to choose from. */
export const AvatarTempleSelector = ({ templateData, currentAvatar, onSelectAvatar }: AvatarTempleSelectorProps) => (
  <View style={styles.box}>
    <Title title={t('mine:sub_page.user_edit.sub_page.avatar_update.render_content.avatar_selector.header.title')} />
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
      {templateData.map((file_id, index) => {
        const isCurrent = file_id === currentAvatar;
        return (
          <CustomPressable
            key={file_id}
            role="radio"
            aria-checked={isCurrent}
            aria-label={`头像${index + 1}`}
            style={[styles.ring, isCurrent && styles.current]}
            onPress={() => onSelectAvatar(file_id)}
          >
            <Avatar avatar={`/cloud/file_access/${file_id}`} cache="default" style={styles.picture} />
          </CustomPressable>
        );
      })}
    </ScrollView>
  </View>
);

/**
 * Also serves as the radius. A ring is 56 + 2 × (2 + 2) = 64 wide, so 56 is more than the half it
 * needs to be a circle.
 */
const PICTURE_SIZE = 56;
const styles = StyleSheet.create({
  box: { gap: 12 },
  row: { gap: sizes.WarpInRowDistance },
  ring: { padding: 2, borderWidth: 2, borderRadius: PICTURE_SIZE, borderColor: colors.LimitGRAY },
  current: { borderColor: colors.BLUE },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderWidth: 0, borderRadius: PICTURE_SIZE },
});
