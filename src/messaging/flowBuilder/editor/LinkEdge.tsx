import { BaseEdge, type EdgeProps } from '@xyflow/react'
import type { Arrow } from '@/messaging/flowBuilder/editor/arrows'

/** A link between two steps; several between the same two run side by side, each with its label. */
export function LinkEdge(props: EdgeProps<Arrow>) {
  const { id, sourceX, sourceY, targetX, targetY, data, label, markerEnd, style, selected } = props
  const shift = data?.shift ?? 0
  const reach = Math.max(50, Math.abs(targetY - sourceY) / 2)
  const bend = `${sourceX + shift} ${sourceY + reach} ${targetX + shift} ${targetY - reach}`
  return (
    <BaseEdge
      id={id}
      path={`M ${sourceX} ${sourceY} C ${bend} ${targetX} ${targetY}`}
      label={label}
      labelX={(sourceX + targetX) / 2 + shift * 0.75}
      labelY={(sourceY + targetY) / 2}
      labelBgPadding={[6, 3]}
      labelBgBorderRadius={6}
      markerEnd={markerEnd}
      style={selected ? { ...style, strokeWidth: 4 } : style}
    />
  )
}
