import { CheckCheck, Eye, MessageCircleReply, Send } from 'lucide-react'
import type { Stage } from '@/servicedesk/dashboards/StageFunnel'

export const WHATSAPP_STAGES: Stage[] = [
  { key: 'contactados', label: 'Contactados', color: 'blue', icon: <Send /> },
  { key: 'entregados', label: 'Entregados', color: 'cyan', icon: <CheckCheck /> },
  { key: 'leidos', label: 'Leídos', color: 'amber', icon: <Eye /> },
  { key: 'respondieron', label: 'Respondieron', color: 'green', icon: <MessageCircleReply /> },
]

/** From which rate on an agent reaches people well, and well enough. */
export const REACH_LIMITS = [30, 15] as const
