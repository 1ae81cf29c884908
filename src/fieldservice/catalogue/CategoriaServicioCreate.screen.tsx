/*
 * Shows the category form without a category, which makes it start from its defaults and send a
 * POST.
 */
import { CategoryForm, type ParentChoice } from '@/fieldservice/catalogue/CategoryForm'

export default function CategoriaServicioCreate({ categoriasPadre }: { categoriasPadre: ParentChoice[] }) {
  return (
    <CategoryForm
      title="Nueva Categoría de Servicios"
      cardTitle="Nueva Categoría de Servicios"
      submitText="Crear Categoría"
      parents={categoriasPadre}
    />
  )
}
