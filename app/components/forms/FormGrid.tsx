/*
 * Lays out a form block: a title line with an optional required mark and extra content, then the
 * children. The title also goes to `FieldName`, from which controls inside take their accessible
 * name if they have none of their own.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { MainTitle } from '../basics/Text';
import { FieldName } from './FieldName';
import { Required } from './Required';

type FormGridProps = {
  /** without a title there is no title line, and no `extra` either */
  title?: string;
  /**
   * The mark is part of the title line, so it doesn't appear without a title.
   */
  isRequired?: boolean;
  extra?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /**
   * Styles the whole line, including `extra`; `titleStyle` applies just to the text.
   */
  titleWarpStyle?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  children?: ReactNode;
};

/** A titled block of a form. */
export const FormGrid = ({
  title = '',
  isRequired = false,
  extra,
  style,
  titleWarpStyle,
  titleStyle,
  children,
}: FormGridProps) => (
  <FieldName value={title}>
    <View style={style}>
      {title.trim() !== '' && (
        <View style={[styles.line, titleWarpStyle]}>
          <View style={styles.heading}>
            {isRequired && <Required />}
            <MainTitle title={title} style={[styles.title, titleStyle]} />
          </View>
          {extra}
        </View>
      )}
      {children}
    </View>
  </FieldName>
);

/**
 * Both `flexShrink` values are needed for a long title to give way to `extra`: the heading shrinks
 * within the line, and the text within the heading.
 */
const styles = StyleSheet.create({
  line: { ...baseStyles.row_hsb_vc, minHeight: 36 },
  heading: { ...baseStyles.row_vc, flexShrink: 1 },
  title: { flexShrink: 1 },
});
